import { type Asking, firstOf, quoted } from "../questions";
import { normName } from "../rows/cells";
import type { ParsedItem, ParsedParty } from "../rows/records";
import type { Match } from "./matchRecords";

/**
 * The records of a file without the codes and phones by which they would be taken for others here, where the user says so.
 * Programs write one name in many ways, but two shops may also give one code to two items.
 */
export function withoutOthersCodes<Rec extends ParsedItem | ParsedParty>(
  recs: readonly Rec[],
  matches: readonly Match<{ name: string }>[],
  codes: string,
  { ask }: Asking,
): readonly Rec[] {
  const others = [...new Set(matches)].flatMap(({ places, known }) =>
    known && places.every((place) => normName(recs[place].name) !== normName(known.name)) ? [{ places, known }] : [],
  );
  if (others.length === 0) return recs;
  const named = others.map(({ places, known }) => `${quoted(recs[places[0]].name)} is ${quoted(known.name)}`);
  const [answer] = ask({
    text: `The same ${codes}, but another name`,
    options: [
      { value: "same", label: firstOf(named) },
      { value: "others", label: "They are not the same" },
    ],
  });
  if (answer !== "others") return recs;
  const isOther = new Set(others.flatMap(({ places }) => places));
  const none = { sku: undefined, barcode: undefined, phone: undefined, gstin: undefined };
  return recs.map((rec, place) => (isOther.has(place) ? { ...rec, ...none } : rec));
}
