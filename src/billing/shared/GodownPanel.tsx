import { ArrowRight } from "lucide-react";
import { type SyntheticEvent, useRef, useState } from "react";
import { cn } from "@/base/classNames";
import { faultIn, numberOf, type Typed } from "@/base/figures";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { NumberInput } from "@/kit/NumberInput";
import { Select } from "@/kit/Select";
import { toast } from "@/kit/Toaster";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { useScans } from "@/kit/useScans";
import type { Product } from "@/store/records/stock";
import { stockIn } from "@/store/stock/inventory";
import { fmtPacks, fmtQty } from "@/store/stock/units";
import { useBiz } from "@/store/useBiz";
import { godownList, godownOptions } from "./godownList";

/** Where the goods of one item lie, and a form that moves them from one godown to another. */
export function GodownPanel({ p: item }: { p: Product }) {
  const godowns = useBiz((state) => state.godowns);
  if (godowns.length === 0) return null;
  return (
    <section className="grid grid-cols-1 gap-3">
      <SectionHead title="Godowns" sub="Stock in each place. Total stays the same when you move it." />
      <ul className="rows border-y text-sm">
        {godownList(godowns).map(({ id, name }) => (
          <li key={id} className="flex justify-between gap-3 py-2">
            <span className="cut">{name}</span>
            <b className={cn("whitespace-nowrap font-semibold", stockIn(item, id) < 0 && "neg")}>
              {fmtPacks(stockIn(item, id), item)}
            </b>
          </li>
        ))}
      </ul>
      <MoveForm item={item} />
    </section>
  );
}

function MoveForm({ item }: { item: Product }) {
  const godowns = useBiz((state) => state.godowns);
  const transferStock = useBiz((state) => state.transferStock);
  const places = godownList(godowns);
  const [from, setFrom] = useState("");
  const [to, setTo] = useState(places[1]!.id);
  const [typed, setTyped] = useState<Typed>();
  const [problem, setProblem] = useState("");
  const { book, busy } = useBooking();
  const nameOf = (id: string) => places.find((place) => place.id === id)?.name ?? "";
  const there = stockIn(item, from);
  // The Enter of a scan would move as many pieces as its code says.
  const form = useRef<HTMLFormElement>(null);
  useScans(form);

  const refusal = (qty: number) => {
    if (from === to) return "Pick two different godowns.";
    if (!(qty > 0)) return "Type how many to move.";
    if (qty > there) return `${nameOf(from)} has only ${fmtQty(there, item)}.`;
    return transferStock(item.id, from, to, qty) ? "" : "Could not move. Check the quantity.";
  };
  const move = (event: SyntheticEvent) => {
    event.preventDefault();
    const qty = numberOf(typed);
    book({
      write() {
        const refused = faultIn(typed) || refusal(qty);
        setProblem(refused);
        return !refused;
      },
      reset: () => setTyped(undefined),
      stored: () => toast(`${fmtQty(qty, item)} moved to ${nameOf(to)}`),
    });
  };
  /** A changed answer clears what was wrong with the old one. */
  const answer =
    <Value,>(change: (value: Value) => void) =>
    (value: Value) => {
      change(value);
      setProblem("");
    };

  const options = godownOptions(godowns);
  return (
    <form ref={form} className="grid grid-cols-1 gap-2" noValidate onSubmit={move} aria-label="Move stock">
      <Unsaved draft={{ typed }} busy={busy} question="Discard this change of stock?" />
      <span className="cap">Move stock</span>
      <div className="flex items-center gap-2">
        <Select
          className="min-w-0 flex-1"
          value={from}
          onChange={answer(setFrom)}
          options={options}
          aria-label="From godown"
        />
        <ArrowRight className="i-s text-muted" aria-hidden />
        <Select
          className="min-w-0 flex-1"
          value={to}
          onChange={answer(setTo)}
          options={options}
          aria-label="To godown"
        />
      </div>
      <div className="flex gap-2">
        <NumberInput
          label="Quantity to move"
          value={typed}
          onChange={answer<Typed>(setTyped)}
          placeholder={`Qty (has ${fmtQty(there, item)})`}
        />
        <Btn type="submit" tone="ghost" busy={busy}>
          Move
        </Btn>
      </div>
      {problem && (
        <p className="error" role="alert">
          {problem}
        </p>
      )}
    </form>
  );
}
