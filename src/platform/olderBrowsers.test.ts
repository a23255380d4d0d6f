import { expect, it } from "vitest";

it("lends an older browser what it lacks", async () => {
  for (const name of ["toReversed", "toSorted", "toSpliced", "with"]) Reflect.deleteProperty(Array.prototype, name);
  Reflect.deleteProperty(URL, "canParse");
  await import("./olderBrowsers");

  const bills = [20, 3, 100];
  expect(bills.toReversed()).toEqual([100, 3, 20]);
  expect(bills.toSorted((a, b) => a - b)).toEqual([3, 20, 100]);
  expect(bills.toSpliced(1, 1, 4, 5)).toEqual([20, 4, 5, 100]);
  expect(bills.with(-1, 7)).toEqual([20, 3, 7]);
  expect(() => bills.with(3, 7)).toThrow(RangeError);
  expect(bills).toEqual([20, 3, 100]);
  expect(["https://wa.me/919800000147", "wa.me"].map((address) => URL.canParse(address))).toEqual([true, false]);
});
