import { expect, it } from "vitest";
import { en } from "@/language/en/en";
import { lookUp } from "@/language/lookUp";
import { greeting } from "./greeting";

it.each([
  ["  Ravi   Kumar ", 11, "Good morning, Ravi"],
  ["Ravi", 12, "Good afternoon, Ravi"],
  ["Ravi", 17, "Good evening, Ravi"],
  ["Ravi", 22, "Up late, Ravi?"],
  ["", 4, "Up late?"],
  [undefined, 5, "Good morning"],
])("greets %j at %i o'clock", (owner, hour, line) => {
  expect(greeting((key) => lookUp({ en }, "en", key), owner, hour)).toBe(line);
});
