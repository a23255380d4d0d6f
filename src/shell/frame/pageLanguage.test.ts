import { expect, it } from "vitest";
import { pageLanguage } from "./pageLanguage";

it.each([
  ["hi", "बिल: Sri Traders", "en"],
  ["hi", "बिल और बिक्री: Sri", "hi"],
  ["bn", "বিল ও বিক্রি", "bn"],
  ["hi", "₹1,180", "hi"],
  ["es", "Inicio", "en"],
])("calls a page in %s that says %s one in %s", (lang, text, language) => {
  expect(pageLanguage(lang, text)).toBe(language);
});
