import { expect, it } from "vitest";
import { bn } from "./bn";
import { STAFF_TEXT, type StaffKey } from "./en";
import { hi } from "./hi";
import { mr } from "./mr";
import { leaveTypeLabel, monthTitle, roleLabel, translator } from "./translate";
import { staffTranslator } from "./tables";

const KEYS = Object.keys(STAFF_TEXT) as StaffKey[];
const placeholders = (text: string) => (text.match(/\{\w+\}/g) ?? []).toSorted().join();
const t = translator();

it.each([
  ["Hindi", hi, /\p{Script=Devanagari}/u],
  ["Bengali", bn, /\p{Script=Bengali}/u],
  ["Marathi", mr, /\p{Script=Devanagari}/u],
])("has every text in %s, with the same placeholders", (_, table, script) => {
  expect(Object.keys(table)).toEqual(KEYS);
  expect(KEYS.filter((key) => placeholders(table[key]) !== placeholders(STAFF_TEXT[key]))).toEqual([]);
  expect(KEYS.filter((key) => !script.test(table[key]))).toEqual(["whatsapp"]);
});

it.each([
  ["n_days", { n: 1 }, "1 day"],
  ["n_days", { n: "1" }, "1 days"],
  ["n_days", { n: 0 }, "0 days"],
  ["n_people", { n: 1 }, "1 person"],
  ["n_entries", { n: 1 }, "1 entry"],
  ["gross_days", { n: 1 }, "Earned (1 day)"],
  ["toast_marked", { n: 1 }, "1 marked {st}"],
  ["toast_marked", { n: 1, st: "days" }, "1 marked days"],
  ["toast_paid", { name: "$& {amt}", amt: "₹5" }, "$& {amt} paid ₹5"],
  ["n_days", undefined, "{n} days"],
] as const)("words %s with %j", (key, values, text) => expect(t(key, values)).toBe(text));

it("fetches a language's texts, and speaks English for a language without any", async () => {
  expect((await staffTranslator("hi"))("n_days", { n: 1 })).toBe("1 दिन");
  expect((await staffTranslator("es"))("n_days", { n: 1 })).toBe("1 day");
});

it("names posts, types of leave and months", () => {
  const posts = ["Delivery  Boy", "", "Godown in-charge"];
  expect(posts.map((post) => roleLabel(t, post))).toEqual(["Delivery boy", "Staff", "Godown in-charge"]);
  expect(posts.map((post) => roleLabel(translator(hi), post))).toEqual(["डिलीवरी बॉय", "स्टाफ़", "Godown in-charge"]);
  expect(["sick", "study"].map((type) => leaveTypeLabel(t, type))).toEqual(["Sick", "study"]);
  expect(["es", "hi"].map((lang) => monthTitle("2026-07", lang))).toEqual(["July 2026", "जुलाई 2026"]);
});
