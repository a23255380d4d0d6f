import { TriangleAlert } from "lucide-react";
import { useMemo, useState } from "react";
import { counted } from "@/base/counted";
import { fmtDate } from "@/base/dates";
import { Badge } from "@/kit/Badge";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { Modal } from "@/kit/Modal";
import { toast } from "@/kit/Toaster";
import { useAfterPaint } from "@/kit/useAfterPaint";
import { useBooking } from "@/kit/useBooking";
import { VirtualList } from "@/kit/VirtualList";
import { duplicateParties, partyDetail } from "@/store/parties/merge";
import type { Contact } from "@/store/records/parties";
import { useBiz } from "@/store/useBiz";
import { copyDetails, type MergeChoice, mergeQuestion } from "./mergeTexts";

const groupKey = (group: Contact[]) => group[0].id;

/** Says that parties were saved more than once, and joins the copies of each into the one that the user picks. */
export function DuplicatePartiesBanner() {
  const contacts = useBiz((state) => state.contacts);
  const sales = useAfterPaint(useBiz((state) => state.sales));
  // eslint-disable-next-line react-hooks/exhaustive-deps -- the books read the sales
  const groups = useMemo(() => duplicateParties(contacts, useBiz.books.salesOf), [contacts, sales]);
  const [isOpen, setIsOpen] = useState(false);
  const [asked, setAsked] = useState<MergeChoice & { title: string; body: string }>();
  const { book, busy } = useBooking();

  function merge({ keep, rest }: MergeChoice) {
    book({
      write() {
        for (const copy of rest) useBiz.getState().mergeContacts(keep.id, copy.id);
        return true;
      },
      reset() {
        setAsked(undefined);
        if (groups.length === 1) setIsOpen(false);
      },
      stored: () => toast(`${rest.length + 1} copies of ${keep.name} merged into one`),
    });
  }

  return (
    <>
      {groups.length > 0 && (
        <button type="button" className="note note-warn text-start" onClick={() => setIsOpen(true)}>
          <TriangleAlert />
          <span>
            <b>{counted(groups.length, "party is", "parties are")} saved more than once.</b> Their udhar may show twice.
            Tap to merge.
          </span>
        </button>
      )}
      <Modal open={isOpen} title="Parties saved more than once" onClose={() => setIsOpen(false)}>
        <p className="small mb-3">
          Pick the copy to keep. The others' phone, GSTIN, rate list and opening udhar fill in what it is missing, and
          their bills join its khata. Printed invoices stay as they are.
        </p>
        <VirtualList className="bleed border-t" items={groups} keyOf={groupKey} rowHeight={190}>
          {(group) => (
            <Copies group={group} onKeep={(choice) => setAsked({ ...choice, ...mergeQuestion(choice, groups) })} />
          )}
        </VirtualList>
      </Modal>
      {asked && (
        <ConfirmDialog
          open
          title={asked.title}
          body={asked.body}
          confirmLabel="Merge"
          busy={busy}
          onConfirm={() => merge(asked)}
          onClose={() => setAsked(undefined)}
        />
      )}
    </>
  );
}

function Copies({ group, onKeep }: { group: Contact[]; onKeep: (choice: MergeChoice) => void }) {
  const staff = useBiz((state) => state.staff);
  const [first, second] = group;
  const fullest = partyDetail(first) > partyDetail(second) ? first : undefined;
  return (
    <>
      <h3 className="cap px-(--card-pad) pt-3">
        {first.name} · {group.length} copies
      </h3>
      {group.map((copy) => (
        <button
          key={copy.id}
          type="button"
          className="row"
          onClick={() => onKeep({ keep: copy, rest: group.filter((other) => other !== copy) })}
        >
          <span className="grid grow wrap-anywhere">
            <b>
              {copy.name} {copy === fullest && <Badge tone="green">Most details</Badge>}
            </b>
            <span className="small">
              {copy.phone || "No phone"} · saved {fmtDate(copy.createdDate)}
            </span>
            <span className="small">{copyDetails(copy, staff.find(({ id }) => id === copy.salesmanId)?.name)}</span>
          </span>
          <span className="link">Keep</span>
        </button>
      ))}
    </>
  );
}
