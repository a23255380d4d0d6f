import { expect, it } from "vitest";
import { calcEMI, calcSIP } from "./loans";

it("works out a loan", () => {
  expect(calcEMI(100_000, 12, 12)).toEqual({ emi: 8885, total: 106_619, interest: 6619 });
  expect(calcEMI(100_000, 0, 10)).toEqual({ emi: 10_000, total: 100_000, interest: 0 });
  expect(calcEMI(0, 12, 12)).toEqual({ emi: 0, total: 0, interest: 0 });
});

it("works out a monthly saving", () => {
  expect(calcSIP(5000, 12, 1)).toEqual({ invested: 60_000, value: 64_047, gains: 4047 });
  expect(calcSIP(5000, 0, 0.5)).toEqual({ invested: 30_000, value: 30_000, gains: 0 });
});
