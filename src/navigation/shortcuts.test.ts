import { expect, it } from "vitest";
import { comboOf, worksWhileTyping } from "./shortcuts";

const press = (key: string, code: string, ...held: ("ctrlKey" | "metaKey" | "altKey" | "shiftKey")[]) => ({
  key,
  code,
  ctrlKey: held.includes("ctrlKey"),
  metaKey: held.includes("metaKey"),
  altKey: held.includes("altKey"),
  shiftKey: held.includes("shiftKey"),
});

it.each([
  ["Ctrl+K", press("k", "KeyK", "ctrlKey")],
  ["Ctrl+K", press("क", "KeyK", "ctrlKey")],
  ["Ctrl+S", press("s", "KeyS", "metaKey")],
  ["Alt+4", press("¢", "Digit4", "altKey")],
  ["Shift+1", press("!", "Digit1", "shiftKey")],
  ["Shift+?", press("?", "Slash", "shiftKey")],
  ["Ctrl+Alt+Shift+Space", press(" ", "Space", "shiftKey", "altKey", "ctrlKey")],
  ["F2", press("F2", "F2")],
  ["", press("Shift", "ShiftLeft", "shiftKey")],
  ["", press(undefined as unknown as string, "")],
])("names a key press %s", (combo, event) => {
  expect(comboOf(event)).toBe(combo);
});

it.each([
  ["Ctrl+S", true],
  ["Shift+F2", true],
  ["F12", true],
  ["Shift+?", false],
  ["F", false],
])("while typing, %s works: %s", (combo, works) => {
  expect(worksWhileTyping(combo)).toBe(works);
});
