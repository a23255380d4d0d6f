import { RefreshCw } from "lucide-react";
import { useEffect, useRef, useState } from "react";
import { counted } from "@/base/counted";
import { idOf } from "@/base/lists";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { ErrorNote } from "@/kit/Note";
import { PageList } from "@/kit/PageList";
import { toast } from "@/kit/Toaster";
import { useT } from "@/language/useT";
import type { OrderLink } from "@/store/records/workspace";
import { useBiz } from "@/store/useBiz";
import { shareErrorText } from "./shareRequests";
import { LinkCard } from "./LinkCard";
import { NewLink } from "./NewLink";
import { createPublisher, type Publisher } from "./publisher";
import { useRequest } from "./useRequest";

/** The links of the business. Opening the tab brings those up to date whose rates, stock or dues have changed. */
export function YourLinks() {
  const t = useT();
  const links = useBiz((state) => state.orderLinks);
  const isRunDue = useBiz((state) => state.orderLinks.length > 0 && !state.cloudOff);
  const [publisher] = useState(() => createPublisher(useBiz));
  const [leaving, setLeaving] = useState<OrderLink | null>(null);
  const { busy, error, run } = useRequest();

  const hasRun = useRef(false);
  useEffect(() => {
    if (!isRunDue || hasRun.current) return;
    hasRun.current = true;
    run(() => publisher.republishLinks(false));
  }, [isRunDue, publisher, run]);

  const updateAll = () =>
    run(async () => {
      const count = await publisher.republishLinks(true);
      if (count !== null) toast(count > 0 ? `${counted(count, "link")} updated` : "Links are already up to date");
    });

  return (
    <section className="grid grid-cols-1 gap-3 *:first:mb-0 *:first:min-h-(--control-sm)">
      <SectionHead
        title="Your links"
        action={
          links.length > 0 && (
            <Btn tone="quiet" disabled={busy} onClick={updateAll}>
              <RefreshCw className={busy ? "spin" : undefined} />
              {t("upd_update_now")}
            </Btn>
          )
        }
      />
      {error && <ErrorNote onRetry={updateAll}>{error}</ErrorNote>}
      <NewLink publisher={publisher} />
      <PageList
        items={links}
        keyOf={idOf}
        rowHeights={[140, 130]}
        label="Your links"
        empty={
          <p className="muted">
            No links yet. Make one above and send it on WhatsApp: the party orders from their phone, no app or login
            needed.
          </p>
        }
      >
        {(link) => <LinkCard link={link} onTurnOff={setLeaving} />}
      </PageList>
      {leaving && <TurnOff link={leaving} publisher={publisher} onClose={() => setLeaving(null)} />}
    </section>
  );
}

function TurnOff({ link, publisher, onClose }: { link: OrderLink; publisher: Publisher; onClose: () => void }) {
  const t = useT();
  const [busy, setBusy] = useState(false);
  const turnOff = async () => {
    setBusy(true);
    try {
      if (await publisher.turnOff(link)) toast(`Link for ${link.label} turned off. It stops working right away.`);
      onClose();
    } catch (error) {
      toast(shareErrorText(error), "err");
      setBusy(false);
    }
  };
  return (
    <ConfirmDialog
      open
      danger
      busy={busy}
      title={`Turn off the link for ${link.label}?`}
      body="Anyone with this link can no longer open it, and anything sent but not yet added here is dropped. You can make a new link later."
      confirmLabel={t("ai_turn_off")}
      onClose={() => busy || onClose()}
      onConfirm={() => void turnOff()}
    />
  );
}
