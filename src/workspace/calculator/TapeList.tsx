import { ReceiptText, Trash2 } from "lucide-react";
import { memo } from "react";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import { Money } from "@/kit/Money";
import { Row } from "@/kit/Row";
import { onFirstClick } from "@/kit/onFirstClick";
import { useT } from "@/language/useT";
import { copyAmount } from "./copyAmount";
import { type ChangePad, recall, removeLine, type TapeLine } from "./pad";
import { captionOf } from "./padTexts";

interface TapeProps {
  tape: readonly TapeLine[];
  change: ChangePad;
}

/** The amounts entered, newest first. A key that makes no line does not draw them again. */
export const TapeList = memo(function TapeList({ tape, change }: TapeProps) {
  const t = useT();
  if (tape.length === 0) return <Card className="small">No lines yet. Type an amount and press Add.</Card>;
  return (
    <Card as="ul" pad="none" className="rows" aria-label={t("ca_tape")}>
      {tape.map((line) => (
        <Line key={line.id} line={line} change={change} />
      ))}
    </Card>
  );
});

const Line = memo(function Line({ line, change }: { line: TapeLine; change: ChangePad }) {
  const t = useT();
  return (
    <li className="flex items-center pe-1">
      <Row
        as="button"
        className="min-w-0 pe-2"
        title={captionOf(line)}
        end={<Money value={line.amount} />}
        // The second half of a double click would meet the next line, and the first one would be lost.
        onClick={onFirstClick(() => change((pad) => recall(pad, line)))}
      />
      <Btn tone="quiet" onClick={() => void copyAmount(line.amount, "Amount")}>
        {t("ca_copy")}
      </Btn>
      <Btn
        tone="icon"
        className="flex-none"
        aria-label={t("ca_remove_line")}
        onClick={() => change((pad) => removeLine(pad, line))}
      >
        <Trash2 />
      </Btn>
    </li>
  );
});

/** The tape on a tab of its own, where it can be cleared. */
export function TapeTab({ tape, change }: TapeProps) {
  return (
    <div className="calc-column">
      <p className="small">
        Every amount you have entered on this visit, newest first. Tap a row to bring that number back onto the pad.
      </p>
      {tape.length === 0 ? (
        <Empty icon={<ReceiptText />} title="Nothing on the tape yet. Bill an item, or save a GST entry." />
      ) : (
        <>
          <TapeList tape={tape} change={change} />
          <Btn tone="ghost" className="text-neg" onClick={() => change((pad) => ({ ...pad, tape: [] }))}>
            Clear tape
          </Btn>
        </>
      )}
    </div>
  );
}
