import { TriangleAlert } from "lucide-react";
import { memo } from "react";
import { cn } from "@/base/classNames";
import { inr } from "@/base/money";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { RowActions } from "@/kit/RecordRow";
import { RemoveButton } from "@/kit/RemoveButton";
import { onFirstClick } from "@/kit/onFirstClick";
import { PermittedLink } from "@/navigation/PermittedLink";
import type { OpdToken } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { ageAndGender } from "../papers/paperFields";
import { padLink } from "../parts/findPatients";
import { type Variant, vitalsChips } from "./todaysQueue";

const WAITING = {
  label: "Waiting",
  tone: "amber",
  mark: "bg-warn-soft text-warn",
  next: ["Call In", "in-consultation"],
} as const;
const INSIDE = {
  label: "In Chamber",
  tone: "green",
  mark: "bg-pos text-surface",
  next: ["Conclude Visit", "completed"],
} as const;
const DONE = { label: "Completed", tone: "gray", mark: "bg-soft text-muted", next: undefined } as const;

interface OpdQueueRowProps {
  token: OpdToken;
  variant: Variant;
  defaultFee: number;
}

/** One token: who waits, how they are, and the next step. A step draws only its own row anew. */
export const OpdQueueRow = memo(function OpdQueueRow({ token, variant, defaultFee }: OpdQueueRowProps) {
  const { id, status, feePaid } = token;
  const update = useBiz((state) => state.updateOpdQueue);
  const remove = useBiz((state) => state.deleteOpdQueue);
  const stage = status === "waiting" ? WAITING : status === "in-consultation" ? INSIDE : DONE;
  const chips = vitalsChips(token.vitals, variant);
  const amount = token.fee ?? defaultFee;
  const fee = `Fee: ${inr(amount)}`;
  const isOpd = variant === "opd";

  return (
    <article
      className={cn(
        "flex flex-wrap items-center gap-x-3 gap-y-2 px-(--card-pad) py-3",
        stage === INSIDE && "bg-pos-soft/50",
      )}
    >
      <p className={cn("grid min-w-12 self-start rounded-(--r) p-1 text-center text-xs", stage.mark)}>
        Token <b className="text-base">#{token.tokenNo}</b>
      </p>
      <div className="grid min-w-0 flex-1 basis-52 gap-1 wrap-anywhere">
        <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <h3 className="font-bold">
            {token.patientName}{" "}
            <span className="small font-normal">{ageAndGender(token.patientAge, token.patientGender)}</span>
          </h3>
          <Badge tone={stage.tone}>{stage.label}</Badge>
          {chips.some((chip) => chip.alarms) && (
            <Badge tone="red">
              <TriangleAlert className="i-s" /> Vitals Alert
            </Badge>
          )}
        </div>
        <p className="small">
          {token.time || "OPD Check-in"} · {token.patientPhone || "No Mobile"} ·{" "}
          {isOpd ? (
            <>
              Dept: <b>{token.department || "General"}</b>
            </>
          ) : (
            `${fee} (${feePaid ? "Paid" : "Pending"})`
          )}
        </p>
        {chips.length > 0 && (
          <p className="flex flex-wrap gap-1">
            {chips.map(({ text, alarms }) => (
              <Badge key={text} tone={alarms ? "red" : "gray"} className={alarms ? "font-bold" : "font-medium"}>
                {text}
              </Badge>
            ))}
          </p>
        )}
      </div>
      <RowActions>
        {isOpd && (
          <Btn
            tone="quiet"
            className={feePaid ? "text-pos" : "text-neg"}
            onClick={onFirstClick(() => update(id, { feePaid: !feePaid }))}
          >
            {fee} ({feePaid ? "Paid ✓" : "Pending !"})
          </Btn>
        )}
        {stage.next && (
          // A button of its own for each step, so that a double click on the first does not take the second too.
          <Btn key={status} tone="quiet" onClick={() => update(id, { status: stage.next[1] })}>
            {stage.next[0]}
          </Btn>
        )}
        <PermittedLink className="btn btn-quiet" to={padLink(token.patientId)}>
          Write Rx
        </PermittedLink>
        {isOpd && (
          <RemoveButton
            label="Cancel / Remove Token"
            question={`Remove token #${token.tokenNo} of ${token.patientName}?${feePaid && amount > 0 ? " Its fee is paid." : ""}`}
            onRemove={() => remove(id)}
          />
        )}
      </RowActions>
    </article>
  );
});
