import type { Typed } from "@/base/figures";
import { NumberInput } from "@/kit/NumberInput";
import { Row } from "@/kit/Row";
import { Stepper } from "@/kit/Stepper";
import { useFigurePress } from "@/kit/useFigurePress";
import { unitShort } from "@/store/stock/units";
import { goneSince } from "./goneSince";
import type { CountedItem } from "./tally";

interface CountedRowProps {
  entry: CountedItem;
  onStep: (step: -1 | 1) => void;
  onType: (typed: Typed) => void;
  /** The count is typed: the next scan must not land in its field. */
  onEnter: () => void;
}

/** One counted item: what the books say, how far the shelf is off, and the count to correct by hand. */
export function CountedRow({ entry, onStep, onType, onEnter }: CountedRowProps) {
  const { item, qty, mistyped, inBooks, difference, seen } = entry;
  const gone = difference === 0 ? 0 : goneSince(seen, item);
  const press = useFigurePress();
  return (
    <Row
      // The end of a name tells the sizes of an item apart, so it is never cut.
      className="relative pb-3.5 wrap-anywhere [&_.cut]:whitespace-normal"
      title={item.name}
      sub={
        <>
          Books {inBooks} {unitShort(item)}
          {difference !== 0 && " · "}
          {difference > 0 && <b className="pos">+{difference}</b>}
          {difference < 0 && <b className="neg">{difference}</b>}
          {/* It has its room in each row, so that a colleague's bill moves none under the finger. */}
          {gone > 0 && (
            <span className="absolute bottom-0.5 left-(--card-pad) text-[0.6875rem] leading-3 whitespace-nowrap">
              {gone} went out since you counted
            </span>
          )}
        </>
      }
      end={
        <Stepper less={`One less ${item.name}`} more={`One more ${item.name}`} onStep={onStep}>
          <NumberInput
            label={`Counted ${item.name}`}
            value={mistyped ?? qty}
            onChange={onType}
            {...press}
            onKeyDown={(event) => {
              if (event.key !== "Enter" || mistyped) return;
              event.preventDefault();
              onEnter();
            }}
          />
        </Stepper>
      }
    />
  );
}
