import { expect, it } from "vitest";
import { unitIn } from "./unitWords";

it.each([
  ["Stock (Kg)", "kg"],
  ["Stock (bori 50 kg)", "bag"],
  ["Stock 50 kg bag", "bag"],
  ["Rate / Qtl", "qtl"],
  ["સ્ટોક (કિલો)", "kg"],
  ["స్టాక్ (కిలో)", "kg"],
  ["ಬೆಲೆ (ಕೆಜಿ)", "kg"],
  ["ಬೆಲೆ / ಲೀಟರ್", "l"],
  ["Stock as on 31 Dec", undefined],
])("reads the unit in %s", (heading, unit) => {
  expect(unitIn(heading)).toBe(unit);
});
