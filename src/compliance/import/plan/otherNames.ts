import { dotted, firstOf } from "@/base/dotted";
import { groupBy } from "@/base/lists";
import { inr } from "@/base/money";
import type { Contact } from "@/store/records/parties";
import { type Asking, quoted } from "../questions";
import { normName } from "../rows/cells";
import type { ParsedItem, ParsedParty } from "../rows/records";
import { type Match, partyKeysIn } from "./matchRecords";

/**
 * The records of a file without the codes and phones by which they would be taken for others here, where the user says so.
 * Programs write one name in many ways, but two shops may also give one code to two items.
 */
export function withoutOthersCodes<Rec extends ParsedItem | ParsedParty>(
  recs: readonly Rec[],
  matches: readonly Match<{ name: string }>[],
  codes: string,
  { ask }: Asking,
  nameOf = normName,
): readonly Rec[] {
  const others = [...new Set(matches)].flatMap(({ places, known }) =>
    known && places.every((place) => nameOf(recs[place].name) !== nameOf(known.name)) ? [{ places, known }] : [],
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

/** Those who may be meant by one name, and what tells them apart. It may also be `another`. */
export const namesakes = (parties: readonly Contact[], dueIn: (party: Contact) => string, another: string) => [
  ...parties.map((party) => ({
    value: party.id,
    label: dotted([party.name, party.phone, party.address, dueIn(party)]),
  })),
  { value: another, label: "Another one" },
];

/** Where several here have the name of a row, and no phone, GSTIN or address tells them apart, the user says who is meant. */
export function withNamesakes(
  parties: readonly ParsedParty[],
  existing: readonly Contact[],
  dueIn: (party: Contact) => string,
  { ask }: Asking,
): ParsedParty[] {
  const keysOf = partyKeysIn([]);
  const codesOf = (party: ParsedParty | Contact) => keysOf(party).filter((key) => !key.startsWith("name "));
  const inFile = new Set(parties.flatMap(codesOf));
  const here = new Set(existing.flatMap(codesOf));
  const open = existing.filter((one) => !codesOf(one).some((code) => inFile.has(code)));
  const byName = groupBy(open, ({ name }) => normName(name));
  return parties.map((party) => {
    const { row, name, address, balance } = party;
    const fitting = codesOf(party).some((code) => here.has(code)) ? [] : (byName.get(normName(name)) ?? []);
    if (fitting.length < 2) return party;
    const ofTown = fitting.filter((one) => address && one.address === address);
    if (ofTown.length === 1) return { ...party, id: ofTown[0].id };
    const [id] = ask({
      text: `Who is this? ${quoted(name)}, ${dotted([`row ${row}`, address, balance && inr(Math.abs(balance))])}`,
      options: namesakes(fitting, dueIn, `row ${row}`),
    });
    return { ...party, id };
  });
}
