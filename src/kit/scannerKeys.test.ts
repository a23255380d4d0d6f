import { expect, it } from "vitest";
import { createScannerKeys } from "./scannerKeys";

const NO_KEYS = { code: "", shiftKey: false, repeat: false, ctrlKey: false, metaKey: false, altKey: false };

it.each([
  ["a code of four digits", "1001", 50, {}, { code: "1001", isSure: false }],
  ["letters, some with Shift", ["a", "Shift", "B", "-", "7"], 20, {}, { code: "aB-7", isSure: false }],
  ["a barcode", "8901030865275", 50, {}, { code: "8901030865275", isSure: true }],
  ["a name that a machine fills in", "Sri Traders", 5, {}, { code: "Sri Traders", isSure: false }],
  ["a slow scanner, or a rate by a quick hand", "12500.50", 150, {}, { code: "12500.50", isSure: false }],
  ["a shop's own code by a slow scanner", "T-7007", 150, {}, { code: "T-7007", isSure: false }],
  ["a figure typed fast", "1001", 51, {}, undefined],
  ["three fingers and Enter in one movement", "123", 10, {}, undefined],
  ["a zero held down", "000000000", 30, { repeat: true }, undefined],
])("tells a scan from typing: %s", (_, keys, pause, press, scan) => {
  const scanAt = createScannerKeys<string>();
  const presses = ["7", Array.from(keys), "Enter"].flat().map((key, place) =>
    // The 7 was typed by hand a moment before.
    scanAt({ ...NO_KEYS, ...press, key, timeStamp: place === 0 ? 0 : 1000 + place * pause }, `before ${place}`),
  );
  expect(presses.pop()).toEqual(scan && { ...scan, before: "before 1" });
  expect(presses.every((early) => early === undefined)).toBe(true);
});

it("reads the same code from a Hindi keyboard", () => {
  const scanAt = createScannerKeys<undefined>();
  const press = (key: string, code: string, shiftKey = false) =>
    scanAt({ ...NO_KEYS, key, code, shiftKey, timeStamp: 10 }, undefined);
  press("\u0947", "KeyS");
  press("\u090f", "KeyS", true);
  press("\u0967", "Digit1");
  press("Process", "Numpad9");
  expect(press("Enter", "Enter")).toMatchObject({ code: "sS19" });
});
