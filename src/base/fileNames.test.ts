import { expect, it } from "vitest";
import { fittingFileName } from "./fileNames";

it.each([
  ["invoice-INV-0001.csv", "invoice-INV-0001.csv"],
  [`audit-log-${"a".repeat(300)}-2026-12-27.csv`, `audit-log-${"a".repeat(130 + 45)}-2026-12-27.csv`],
  // One letter of 18 bytes, with all its signs.
  [`slip-${"स्त्री".repeat(40)}.csv`, `slip-${"स्त्री".repeat(7 + 3)}.csv`],
])("cuts the middle out of %s", (name, fitting) => {
  expect(fittingFileName(name)).toBe(fitting);
  expect(new TextEncoder().encode(fitting).length).toBeLessThanOrEqual(200);
});
