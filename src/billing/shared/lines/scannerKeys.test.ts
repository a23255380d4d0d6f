import { expect, it } from "vitest";
import { createScannerKeys } from "./scannerKeys";

const NO_KEYS = { repeat: false, ctrlKey: false, metaKey: false, altKey: false };

it.each([
  ["a code of four digits", "1001", 50, {}, "1001"],
  ["letters, some with Shift", ["a", "Shift", "B", "-", "7"], 20, {}, "aB-7"],
  ["a code typed by hand", "8901030865275", 51, {}, undefined],
  ["three fingers and Enter in one movement", "123", 10, {}, undefined],
  ["a zero held down", "0000000", 30, { repeat: true }, undefined],
])("tells a scan from typing: %s", (_, keys, pause, press, code) => {
  const scanAt = createScannerKeys<string>();
  const presses = ["7", Array.from(keys), "Enter"].flat().map((key, place) =>
    // The 7 was typed by hand a moment before.
    scanAt({ ...NO_KEYS, ...press, key, timeStamp: place === 0 ? 0 : 1000 + place * pause }, `before ${place}`),
  );
  expect(presses.pop()).toEqual(code && expect.objectContaining({ code, before: "before 1" }));
  expect(presses.every((scan) => scan === undefined)).toBe(true);
});
