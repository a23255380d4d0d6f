import { ScanLine } from "lucide-react";
import { useMemo, useRef, useState } from "react";
import { counted } from "@/base/counted";
import { faultIn } from "@/base/figures";
import { indexById } from "@/base/lists";
import { useCodeField } from "@/billing/shared/useCodeField";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { toast } from "@/kit/Toaster";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useScans } from "@/kit/useScans";
import { VirtualList } from "@/kit/VirtualList";
import { useShortcut } from "@/navigation/useShortcut";
import { STOCK_COUNT } from "@/store/stock/crossedCounts";
import type { NewProduct } from "@/store/stock/productActions";
import { holdsStock } from "@/store/stock/stockMoves";
import { useBiz } from "@/store/useBiz";
import { CodeReader } from "./CodeReader";
import { CountedRow } from "./CountedRow";
import { seenNow } from "./goneSince";
import { claimCode, countedItems, countMore, countUnknown, EMPTY_TALLY, findItemByCode, typeCount } from "./tally";
import { UnknownCodes } from "./UnknownCodes";
import { useTally } from "./useTally";

const itemWith = (code: string) => findItemByCode(useBiz.getState().products, code);

/** Counts the shelf piece by piece, and corrects the books where they differ. */
export function StockCountDialog({ onClose }: { onClose: () => void }) {
  const products = useBiz((state) => state.products);
  const addProduct = useBiz((state) => state.addProduct);
  const adjustStock = useBiz((state) => state.adjustStock);
  const [tally, change] = useTally();
  const { book, busy } = useBooking();
  const codeField = useCodeField();
  const [last, setLast] = useState("");
  const [found, setFound] = useState<{ key: string }>();
  const form = useRef<HTMLDivElement>(null);

  const itemsById = useMemo(() => indexById(products), [products]);
  const entries = useHeld(
    useMemo(() => countedItems(tally, itemsById), [tally, itemsById]),
    busy,
  );
  const changes = entries.filter((entry) => entry.difference !== 0);
  const fault = faultIn(entries.map((entry) => entry.mistyped));

  function read(code: string) {
    const item = itemWith(code);
    if (item && !holdsStock(item)) return setLast(`${item.name} is a service, which has no stock`);
    change((now) => (item ? countMore(now, item.id, 1, seenNow(item)) : countUnknown(now, code)));
    setLast(item ? item.name : `Unknown code ${code}`);
    if (item) setFound({ key: item.id });
  }

  // What is scanned while the cursor stands in a count is the next item, and no part of that count.
  useScans(form, {
    knows: (code) => itemWith(code) !== undefined,
    remember: () => () => change(() => tally),
    onCode(code) {
      read(code);
      codeField.current?.focus();
    },
  });

  function addItem(code: string, fields: NewProduct) {
    addProduct(fields);
    const item = itemWith(code);
    if (item) change((now) => claimCode(now, code, item.id));
    codeField.current?.focus();
  }

  function startOver() {
    change(() => EMPTY_TALLY);
    codeField.current?.focus();
  }

  function save() {
    if (fault || changes.length === 0) return;
    const write = () => {
      for (const { item, difference } of changes) adjustStock(item.id, difference, "adjust", STOCK_COUNT);
      change(() => EMPTY_TALLY);
      return changes.length;
    };
    book({ write, close: onClose, stored: (count) => toast(`Stock count saved: ${counted(count, "item")} corrected`) });
  }
  useShortcut("form.save", save);

  return (
    <Modal open title="Count stock" onClose={onClose}>
      {/* No <form>: a scanner ends every code with Enter, which must never save the count. */}
      <div ref={form} className="form">
        <CodeReader ref={codeField} onCode={read} last={last} />
        <UnknownCodes reads={tally.unknown} onAdd={addItem} />
        {entries.length === 0 ? (
          <Empty icon={<ScanLine />} title="Scan the first item on the shelf." />
        ) : (
          <div className="bleed -mb-4 max-h-[40dvh] overflow-y-auto border-t" data-scrolls inert={busy}>
            <VirtualList items={entries} keyOf={(entry) => entry.item.id} goTo={found} label="Counted items">
              {(entry) => (
                <CountedRow
                  entry={entry}
                  onStep={(step) => change((now) => countMore(now, entry.item.id, step, seenNow(entry.item)))}
                  onType={(typed) => change((now) => typeCount(now, entry.item.id, typed, seenNow(entry.item)))}
                  onEnter={() => codeField.current?.focus()}
                />
              )}
            </VirtualList>
          </div>
        )}
        <FormFoot
          label={changes.length > 0 ? `Save count (${counted(changes.length, "change")})` : "Nothing to correct yet"}
          onSave={save}
          error={fault}
          disabled={changes.length === 0 || fault !== ""}
          busy={busy}
        >
          {entries.length > 0 && (
            <Btn tone="ghost" disabled={busy} onClick={startOver}>
              Start over
            </Btn>
          )}
        </FormFoot>
      </div>
    </Modal>
  );
}
