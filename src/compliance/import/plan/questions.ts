import { counted } from "@/base/counted";
import { fmtDate } from "@/base/dates";
import { inr } from "@/base/money";
import { type ColumnMap, textsOfKind } from "../columns/fields";
import type { ParseResult } from "../rows/parseRows";
import { firstDues, firstItem } from "./firstRecord";
import type { Answers, ImportPlan } from "./buildImportBatch";
import { firstOf, firstRenamed } from "../firstOf";
import type { TaxedPrices } from "./taxInPrices";

interface Question {
  /** The answer that it asks for; those about doubtful rows and dates tell what there is to plan with. */
  key: "doubtful" | "dates" | Exclude<keyof Answers, "hasBatches" | "taxed">;
  label: string;
  /** The import can't be done with an answer that has `stops`, which says what to do. */
  options: { value: string; label: string; stops?: string }[];
}

/** What the user must answer before the import. `taxed` is what a shop that bills with GST finds of it in the prices. */
export function questionsOf(parsed: ParseResult, plan: ImportPlan, map: ColumnMap, taxed?: TaxedPrices): Question[] {
  const { renamed, repeated, oldUdhar, billedToThem, restocked } = plan;
  const isItems = parsed.kind === "items";
  const questions: Question[] = [];
  if (parsed.doubtful.length > 0)
    questions.push({
      key: "doubtful",
      label: "Do these belong to the list?",
      options: [
        { value: "leave", label: `Leave out ${firstOf(parsed.doubtful)}` },
        { value: "import", label: `Import them as ${textsOfKind(parsed.kind).label.toLowerCase()}` },
      ],
    });
  if (parsed.doubtfulDate) {
    const [written, meant] = parsed.doubtfulDate.map(fmtDate);
    questions.push({
      key: "dates",
      label: "Excel may have exchanged the day and the month in this file. Which day is right?",
      options: [
        { value: "written", label: written },
        { value: "exchanged", label: meant },
      ],
    });
  }
  if (taxed)
    questions.push({
      key: "sellsBy",
      label: `${taxed.told}. How do you sell?`,
      options: [
        { value: "invoice", label: "By invoice: GST comes on top of the price" },
        { value: "counter", label: "At the counter: GST is in the price" },
      ],
    });
  if (renamed.length > 0)
    questions.push({
      key: "renamed",
      label: `The same ${isItems ? "code" : "phone or GSTIN"}, but another name`,
      options: [
        { value: "same", label: firstRenamed(renamed) },
        { value: "others", label: "They are not the same" },
      ],
    });
  if (repeated.length > 0) {
    const [figure, one] = isItems ? ["stock", "last"] : ["dues", "first"];
    const options = [
      { value: "add", label: `Add up the ${figure} of ${firstOf(repeated)}` },
      { value: "one", label: `Only the ${one} row counts` },
    ];
    // A price list has nothing to add up.
    if (isItems && map.stock === undefined)
      options.splice(0, 2, { value: "one", label: `Only the last row of ${firstOf(repeated)} counts` });
    if (parsed.kind !== "suppliers")
      options.push({ value: "each", label: `They are different ${isItems ? "items" : "people"}` });
    questions.push({ key: "repeats", label: `${isItems ? "Items" : "Parties"} in several rows`, options });
  }
  if (oldUdhar > 0)
    questions.push({
      key: "oldBills",
      label: `Already owed in Khata: ${inr(oldUdhar)}`,
      options: [
        { value: "part", label: `That is for the same bills as these ${inr(billedToThem)}` },
        { value: "top", label: `These ${inr(billedToThem)} come on top` },
      ],
    });
  if (restocked > 0)
    questions.push({
      key: "stockFrom",
      label: `The file has another stock of ${counted(restocked, "item")}`,
      options: [
        { value: "books", label: "The stock in the app is right" },
        { value: "file", label: "The stock in the file is right" },
        ...(plan.added > 0 ? [{ value: "none", label: "It is not our stock: leave it out" }] : []),
      ],
    });
  if (plan.hasNews) questions.push(firstRecordQuestion(parsed));
  return questions;
}

/** Headings do not prove what stands below them, but whoever has the file sees it in the first record. */
function firstRecordQuestion(parsed: ParseResult): Question {
  const { rows, asRead, turned } = parsed.kind === "items" ? firstItem(parsed) : firstDues(parsed);
  const options: Question["options"] = [{ value: "asRead", label: asRead }];
  if (turned)
    options.push({
      value: "turned",
      label: turned,
      stops:
        parsed.kind === "bills"
          ? "Pending bills are those of your customers. Choose Suppliers above to bring in what you owe."
          : undefined,
    });
  options.push({
    value: "neither",
    label: "Something else",
    stops: "Pick the right columns first, under “Columns (fix any that look wrong)”.",
  });
  return { key: "reading", label: `What is in row ${rows.join(" and row ")} of the file?`, options };
}
