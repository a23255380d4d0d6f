import { joined } from "@/base/dotted";
import { groupBy, sumOf } from "@/base/lists";
import { latinDigits } from "@/base/typed";
import { FREQUENCY_OPTIONS, MEDICINE_FORMS } from "@/store/clinic/tables";
import type { ClinicStockItem, RxMedicine } from "@/store/records/clinic";
import { batchUnit, expiryOf, isExpired } from "../dispensary/batches";

/** A dose that says how many pieces are taken, and of what. */
const PIECES = /^(\d+(?:\.\d+)?)(?:\/([1-9]))?\s*(tab|cap|sachet|vial)(?:let|sule)?s?\.?$/i;
const UNIT_OF_PIECE: Record<string, string> = { tab: "tablets", cap: "capsules", sachet: "sachets", vial: "vials" };
/** A dose that is measured out of what holds many. */
const MEASURED = /\d\s*(?:ml|drops?|tsp|tbsp|puffs?)\b/i;
/** Taken whole, one at a time unless the dose says more. */
const WHOLE = ["tablets", "capsules", "sachets"];
/** One of these lasts for the whole course. */
const LASTING = ["bottles", "tubes"];

const DURATION = /^(\d+)\s*(?:(day|week|month)s?)?$/i;
const DAYS: Record<string, number> = { day: 1, week: 7, month: 30 };

/** A name but for its capitals and blanks. Between two figures, a blank tells them apart. */
const nameOf = (name: string) =>
  name
    .toLowerCase()
    .replace(/\s+/g, " ")
    .replace(/(?<!\d) | (?!\d)/g, "");

/** A figure with its unit: "50 mcg", "250 mg/5 ml", "0.5%". */
const STRENGTH = /\.?\d+(?:[.,]\d+)*\s*(?:%|[\p{L}\p{M}]+)?(?:\s*\/\s*[\d.]*\s*[\p{L}\p{M}]+)?/gu;

/** The strength that the salt composition tells, as "50mcg"; nothing where it is none or only the brand's name. */
function strengthOf({ name, genericName = "", strength }: ClinicStockItem): string {
  const told = strength || (nameOf(genericName) === nameOf(name) ? "" : genericName);
  return (latinDigits(told).match(STRENGTH) ?? []).map(nameOf).join(" + ");
}

/** The strengths of some batches. Those that tell none fit all others, so with one at most it is one medicine. */
const strengthsOf = (batches: readonly ClinicStockItem[]) => new Set(batches.map(strengthOf).filter(Boolean));

const isGood = (batch: ClinicStockItem) => batch.qty > 0 && !isExpired(batch);

/** What the dispensary has under names that hold the typed text, each name once with all that is good of it. */
export function medicinesNamed(stock: readonly ClinicStockItem[], typed: string): { name: string; left: string }[] {
  const wanted = nameOf(typed);
  const found = groupBy(
    stock.filter(({ name }) => nameOf(name).includes(wanted)),
    ({ name }) => nameOf(name),
  );
  // The one of this very name first: more typing would not bring it up.
  const sorted = [...found].toSorted(([one], [other]) => Number(other === wanted) - Number(one === wanted));
  return sorted.map(([, batches]) => {
    const hasUnits = new Set(batches.map(batchUnit)).size > 1;
    const hasStrengths = strengthsOf(batches).size > 1;
    const kinds = groupBy(batches, (batch) => {
      const strength = hasStrengths && strengthOf(batch);
      return joined(" ", hasUnits && batchUnit(batch), strength && `of ${strength}`);
    });
    const counts = [...kinds].map(([kind, each]) => {
      const count = sumOf(each.filter(isGood), ({ qty }) => qty);
      return joined(" ", String(count), kind);
    });
    return { name: batches[0].name, left: counts.join(", ") };
  });
}

/** Whether a prescribed line can mean what is counted in this unit: "1 Tab" is no bottle, and "5 ml" no tablet. */
function isMeant({ form, dosage = "" }: RxMedicine, unit: string): boolean {
  const piece = PIECES.exec(dosage)?.[3].toLowerCase();
  return (
    (!form || MEDICINE_FORMS.some((each) => each.id === form && each.unit === unit)) &&
    (!piece || UNIT_OF_PIECE[piece] === unit) &&
    !(MEASURED.test(dosage) && WHOLE.includes(unit))
  );
}

/** How much a whole course takes; nothing where that is not written in plain figures. */
export function quantityFor({ form, dosage = "", frequency, duration = "" }: RxMedicine, unit: string) {
  if (LASTING.includes(unit)) return form || !dosage || MEASURED.test(dosage) ? 1 : undefined;
  const [, count, parts = 1] = PIECES.exec(dosage || (WHOLE.includes(unit) ? "1 tab" : "")) ?? [];
  const { aDay } = FREQUENCY_OPTIONS.find(({ key }) => key === frequency) ?? {};
  const [, length, period = "day"] = DURATION.exec(duration) ?? [];
  if (!count || !aDay || !length) return undefined;
  const pieces = (Number(count) / Number(parts)) * aDay * Number(length) * DAYS[period.toLowerCase()];
  return Math.ceil(Number(pieces.toFixed(6))) || undefined;
}

const unclear = (what: string) => `not dispensed (${what} is not clear: use "Dispense" in the dispensary)`;

/**
 * Hands out each line that names a medicine of the dispensary in so many words; `stock` tells what is there now, and
 * `take` answers whether the store gave it. Returns a sentence for every line that the patient did not get in full.
 */
export function dispenseAll(
  medicines: readonly RxMedicine[],
  stock: () => readonly ClinicStockItem[],
  take: (batchId: string, quantity: number) => boolean,
): string[] {
  function shortfall(medicine: RxMedicine): string {
    const named = stock().filter(({ name }) => nameOf(name) === nameOf(medicine.name));
    const [unit, ...others] = new Set(named.map(batchUnit).filter((each) => isMeant(medicine, each)));
    const isSure = unit !== undefined && others.length === 0;
    const meant = isSure ? named.filter((batch) => batchUnit(batch) === unit) : named;
    const good = meant.filter(isGood).toSorted((one, other) => expiryOf(one) - expiryOf(other));
    if (good.length === 0) return "not dispensed (the dispensary has nothing in date by this name)";
    // Also where only one strength is left: the other may be the one that was prescribed.
    if (isSure && strengthsOf(meant).size > 1) return unclear("strength");
    const needed = isSure && quantityFor(medicine, unit);
    if (!needed) return unclear("form or amount");
    let given = 0;
    for (const { id, qty } of good) {
      const part = Math.min(qty, needed - given);
      if (part > 0 && take(id, part)) given += part;
    }
    return given < needed ? `only ${given} of ${needed} ${unit} dispensed` : "";
  }
  return medicines.flatMap((medicine) => {
    const why = shortfall(medicine);
    return why ? [`${medicine.name}: ${why}`] : [];
  });
}
