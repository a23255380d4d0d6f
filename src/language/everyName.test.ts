import { expect, it } from "vitest";
import { en } from "./en/en";

/** Printed papers are worded apart, the first page has its own texts, and some pages are English in every language. */
const NO_PAGES =
  /^\/src\/(access|app|kit\/gallery|documents|school\/classroom\/IdCard|test|clinic|workspace\/(projects|team|chat)|home\/assistant\/support)\b/;

/** Names that stay English, mostly since the dictionary's word for them means something else. */
const STAY = [
  // A lesson, and no stretch of time.
  "school/classroom/PeriodCard.tsx: Period",
  // How a deal stands, and nothing to press.
  "workspace/deals/DealList.tsx: Open",
  // What a jeweller charges for, and no spoilt goods.
  "billing/jewellery/editor/BillSummary.tsx: Wastage",
];

const files = import.meta.glob<string>("/src/**/*.tsx", { query: "?raw", import: "default", eager: true });
const isName = (text: string) => /^[A-Z]/.test(text) && !/[.!?]$/.test(text) && text !== "TAX INVOICE";
const names = new Set(Object.values(en).filter(isName));

it("shows every name that the dictionary has through its key", () => {
  const inEnglish = Object.entries(files).flatMap(([file, source]) => {
    if (NO_PAGES.test(file) || /\.b?test\.tsx$/.test(file)) return [];
    const texts = [
      ...source.matchAll(/\b(?:label|title|placeholder|confirmLabel|sub)="([^"]+)"/g),
      ...source.matchAll(/(?<!=)>\s*([A-Z][^<>{}()=;]*?)\s*<\//g),
    ];
    const found = texts.map(([, text]) => text!.replace(/\s+/g, " ")).filter((text) => names.has(text));
    return [...new Set(found)].map((text) => `${file.replace("/src/", "")}: ${text}`);
  });
  expect(inEnglish.filter((name) => !STAY.includes(name))).toEqual([]);
});
