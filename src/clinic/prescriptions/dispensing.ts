import type { ClinicStockItem, RxMedicine } from "@/store/records/clinic";
import { isExpired, batchUnit } from "../dispensary/batches";
import { formInStock } from "./padDraft";
import { quantityFor } from "./quantity";

const WORD_OR_NUMBER = /[\p{L}\p{M}]+|\p{N}+(?:[.,]\p{N}+)*/gu;

/** Whether one name stands in another without cutting a word or a number: "500" in "500mg", but not "2" in "2.5". */
function standsIn(part: string, whole: string): boolean {
  if (!part) return false;
  const cuts = (place: number) =>
    [...whole.matchAll(WORD_OR_NUMBER)].some(({ 0: word, index }) => index < place && place < index + word.length);
  for (let at = whole.indexOf(part); at >= 0; at = whole.indexOf(part, at + 1))
    if (!cuts(at) && !cuts(at + part.length)) return true;
  return false;
}

/** The first batch whose name stands in the medicine's, or the other way round. */
export function batchFor(medicine: string, stock: readonly ClinicStockItem[]): ClinicStockItem | undefined {
  const wanted = medicine.trim().toLowerCase();
  return stock.find((batch) => {
    const name = batch.name.trim().toLowerCase();
    return standsIn(wanted, name) || standsIn(name, wanted);
  });
}

const KINDS: Record<string, string | undefined> = { tablet: "piece", capsule: "piece", injection: "injection" };
const kindOf = (form: string) => KINDS[form] ?? "other";

/** What is prescribed, by its form or else by its dose: "2.5 ml" is no tablet. */
function kindWanted({ form, dosage = "" }: RxMedicine): string | undefined {
  if (form) return kindOf(form);
  if (/tab|cap/i.test(dosage)) return "piece";
  return /ml\b|drop|tsp|spoon/i.test(dosage) ? "other" : undefined;
}

const MILLIGRAMS = { mcg: 0.001, mg: 1, g: 1000, gm: 1000 };
const STRENGTH = /(?<![\p{L}\d.])(\d+(?:\.\d+)?)\s*(mcg|mg|gm?)?(?!\p{L})/gu;

/** The strengths that a text names. That of a batch often stands there without a unit: "Dolo 650". */
const strengthsIn = (text: string) =>
  [...text.toLowerCase().matchAll(STRENGTH)].map(([, figure, unit]) => ({
    figure: Number(figure),
    unit,
    inMg: Number(figure) * (unit ? MILLIGRAMS[unit as keyof typeof MILLIGRAMS] : 1),
  }));

/** Whether a batch is of the form and strength that are prescribed: a baby's syrup is no tablet of the same name. */
function isAsPrescribed(medicine: RxMedicine, batch: ClinicStockItem): boolean {
  const stocked = formInStock(batch);
  const kind = kindWanted(medicine) ?? kindOf(stocked);
  if (stocked && kind !== kindOf(stocked)) return false;
  // A liquid is measured out.
  if (kind === "other") return true;
  const wanted = strengthsIn(medicine.dosage ?? "").filter(({ unit }) => unit);
  const given = strengthsIn(`${batch.name} ${batch.strength ?? ""}`);
  const isGiven = ({ figure, inMg }: (typeof wanted)[number]) =>
    given.some((strength) => strength.inMg === inMg || (!strength.unit && strength.figure === figure));
  return wanted.length === 0 || given.length === 0 || wanted.some(isGiven);
}

/**
 * Hands out each line from the stock as it stands now; `take` answers whether the store gave it. Returns a sentence
 * for every line that the patient did not get in full.
 */
export function dispenseAll(
  medicines: readonly RxMedicine[],
  stock: readonly ClinicStockItem[],
  take: (batchId: string, quantity: number) => boolean,
): string[] {
  function shortfall(medicine: RxMedicine): string {
    const fitting = stock.filter((each) => isAsPrescribed(medicine, each));
    const batch = batchFor(medicine.name, fitting);
    if (!batch) return "not dispensed (not in the dispensary)";
    if (isExpired(batch)) return "not dispensed (the batch has expired)";
    if (!(batch.qty > 0)) return "not dispensed (out of stock)";
    const needed = quantityFor(medicine, batch.unit);
    const given = Math.min(needed, batch.qty);
    if (!take(batch.id, given)) return "not dispensed (too little stock left)";
    return given < needed ? `only ${given} of ${needed} ${batchUnit(batch)} dispensed` : "";
  }
  return medicines.flatMap((medicine) => {
    const why = shortfall(medicine);
    return why ? [`${medicine.name}: ${why}`] : [];
  });
}
