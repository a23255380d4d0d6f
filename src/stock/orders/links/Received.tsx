import { Inbox, RefreshCw } from "lucide-react";
import { useCallback, useEffect, useMemo, useState } from "react";
import { inOneLine } from "@/base/dotted";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { ErrorNote } from "@/kit/Note";
import { toast } from "@/kit/Toaster";
import { sayWhenStored } from "@/kit/useBooking";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { EntryCard } from "./EntryCard";
import { addEntry, finishEntry, loadInbox } from "./inbox";
import { type LinkInboxEntry, lookupIn } from "./inboxEntry";
import { useRequest } from "./useRequest";

/** The inbox of the links. Nothing in it is in the books before it is added here. */
export function Received() {
  const t = useT();
  const [loaded, setLoaded] = useState<LinkInboxEntry[] | null>(null);
  const [rejecting, setRejecting] = useState<LinkInboxEntry | null>(null);
  const { busy, error, run } = useRequest();
  const load = useCallback(
    () =>
      run(async () => {
        const entries = await loadInbox(useBiz);
        if (entries) setLoaded(entries);
      }),
    [run],
  );
  useEffect(load, [load]);

  // Also what another device deals with leaves at once.
  const done = useBiz((state) => state.linkInboxDone);
  const entries = loaded?.filter(({ id }) => !done.includes(id)) ?? [];
  const lookup = useLookup();
  const asked = entries.find(({ id }) => id === rejecting?.id);

  const reject = (entry: LinkInboxEntry) => {
    finishEntry(useBiz, entry);
    toast("Removed. Nothing was added to your books.");
  };

  return (
    <section className="grid grid-cols-1 gap-3 *:first:mb-0">
      <SectionHead
        title={inOneLine(t("db_received"), entries.length)}
        action={
          // Whoever steers by voice says the words that he sees, so the name begins with them.
          <Btn tone="quiet" aria-label="Check now. Check for new orders" disabled={busy} onClick={load}>
            <RefreshCw className={busy ? "spin" : undefined} />
            Check now
          </Btn>
        }
      />
      {error && <ErrorNote onRetry={load}>{error}</ErrorNote>}
      {!error && entries.length === 0 && (
        <Card className="muted flex items-center gap-3">
          {loaded && <Inbox className="shrink-0" />}
          {loaded ? "Nothing new. Orders and collections sent through your links show up here." : t("upd_checking_now")}
        </Card>
      )}
      {entries.length > 0 && (
        <Card as="ul" pad="none" className="rows" aria-label={t("db_received")}>
          {entries.map((entry) => (
            <li key={entry.id}>
              <EntryCard entry={entry} lookup={lookup} onAdd={add} onReject={setRejecting} />
            </li>
          ))}
        </Card>
      )}
      {asked && (
        <ConfirmDialog
          open
          danger
          title="Reject this?"
          body={`It is removed from the inbox and not added. Let ${asked.via?.partyName || "them"} know if they expect it.`}
          confirmLabel={t("lv_reject")}
          onClose={() => setRejecting(null)}
          onConfirm={() => reject(asked)}
        />
      )}
    </section>
  );
}

function add(entry: LinkInboxEntry) {
  const outcome = addEntry(useBiz, entry);
  if (!outcome) return;
  if ("error" in outcome) toast(outcome.error, "err");
  else void sayWhenStored(outcome.added);
}

function useLookup() {
  const business = useBiz((state) => state.business);
  const contacts = useBiz((state) => state.contacts);
  const products = useBiz((state) => state.products);
  const invoices = useBiz((state) => state.invoices);
  const orderLinks = useBiz((state) => state.orderLinks);
  return useMemo(
    () => lookupIn({ business, contacts, products, invoices, orderLinks }),
    [business, contacts, products, invoices, orderLinks],
  );
}
