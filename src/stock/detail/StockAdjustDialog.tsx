import { TextField } from "@/kit/TextField";
import { numberOf, type Typed } from "@/base/figures";
import { type SyntheticEvent, useRef, useState } from "react";
import { GodownSelect } from "@/billing/shared/GodownSelect";
import { Btn } from "@/kit/Btn";
import { Modal } from "@/kit/Modal";
import { InfoNote } from "@/kit/Note";
import { NumberField } from "@/kit/NumberInput";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useScans } from "@/kit/useScans";
import { useT } from "@/language/useT";
import type { Product } from "@/store/records/stock";
import { precisionOf, roundQty, UNIT_BY_ID, unitShort } from "@/store/stock/units";

const REASONS = [
  { reason: "purchase", label: "dt_stock_in", sign: 1 },
  { reason: "wastage", label: "dt_wastage", sign: -1 },
  { reason: "adjust", label: "dt_correction", sign: -1 },
  { reason: "return", label: "dt_returned", sign: 1 },
];

interface StockAdjustDialogProps {
  p: Product;
  onClose: () => void;
  /** Gets the signed quantity; no godown means the main one. */
  onApply: (delta: number, reason: string, note: string | undefined, godownId: string | undefined) => void;
  /** The change is on the disk. */
  onStored: () => void;
}

/** Changes the stock of an item by hand, with the reason for it. */
export function StockAdjustDialog({ p, onClose, onApply, onStored }: StockAdjustDialogProps) {
  const t = useT();
  const { book, busy } = useBooking();
  const item = useHeld(p, busy);
  const [chosen, setChosen] = useState(REASONS[0]);
  const [typed, setTyped] = useState<Typed>();
  const [godownId, setGodownId] = useState("");
  const [note, setNote] = useState("");
  const precision = precisionOf(item);
  const short = unitShort(item);
  // Less than the smallest quantity of this unit moves nothing.
  const amount = roundQty(numberOf(typed), precision);
  const delta = amount * chosen.sign;

  // The Enter of a scan would book its code as goods.
  const form = useRef<HTMLFormElement>(null);
  useScans(form);

  const save = (event: SyntheticEvent) => {
    event.preventDefault();
    const write = () => {
      onApply(delta, chosen.reason, note.trim() || undefined, godownId || undefined);
      return true;
    };
    if (amount > 0) book({ write, close: onClose, stored: onStored });
  };

  return (
    <Modal open onClose={onClose} title={`Adjust ${item.name}`}>
      <Unsaved
        draft={{ reason: chosen.reason, typed, godownId, note }}
        busy={busy}
        question="Discard this change of stock?"
      />
      <form ref={form} className="grid grid-cols-1 gap-4" autoComplete="off" onSubmit={save}>
        <p className="text-ink-2">
          Currently{" "}
          <b>
            {roundQty(item.stock, precision)} {short}
          </b>
        </p>
        <div className="choices">
          {REASONS.map((option) => (
            <button
              key={option.reason}
              type="button"
              className="choice"
              aria-pressed={option === chosen}
              onClick={() => setChosen(option)}
            >
              {t(option.label)}
            </button>
          ))}
        </div>
        <NumberField
          label={`How much (${UNIT_BY_ID[item.unit ?? ""]?.short ?? short})`}
          value={typed}
          onChange={setTyped}
          placeholder="0"
          data-autofocus
        />
        <GodownSelect label="Godown" value={godownId} onChange={setGodownId} />
        <TextField label={t("ap_note_optional")} value={note} onChange={setNote} placeholder={t("mv_note_ph")} />
        {amount > 0 && (
          <InfoNote>
            {t("mv_after")}{" "}
            <b>
              {roundQty(item.stock + delta, precision)} {short}
            </b>
            .
          </InfoNote>
        )}
        <Btn type="submit" className="btn-big" busy={busy} disabled={!(amount > 0)}>
          {t("mv_save")}
        </Btn>
      </form>
    </Modal>
  );
}
