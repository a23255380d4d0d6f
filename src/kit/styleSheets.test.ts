import { readdirSync, readFileSync } from "node:fs";
import { expect, it } from "vitest";

const SOURCES = new URL("..", import.meta.url);

/** Picks an element by the one before it, of which it names no class: "* + *", "h1 + p". */
const BARE_NEIGHBOUR = /(^|[\s>(])(\*|[a-z][a-z0-9]*) [+~] [^;]*[{,]$/;

/** Meets a state that is off, too: React writes it as aria-busy="false". The named ones hold texts and numbers. */
const STATE_WITHOUT_VALUE = /\[(?!aria-label\]|data-(index|columns)\])(aria|data)-[a-z-]+\]/;

const allLines = readdirSync(SOURCES, { recursive: true, encoding: "utf8" })
  .filter((file) => file.endsWith(".css"))
  .flatMap((file) => readFileSync(new URL(file, SOURCES), "utf8").split("\n"));

// One such rule is enough, whatever stands before it: at each turn of the wheel, Chrome then works out the look of
// those elements anew in every line of every long list. A class or ":not(:first-child)" picks the same.
it("has no style sheet that picks the neighbour of a bare element", () => {
  const sample = "  .door h1 + p {";
  expect([...allLines, sample].filter((line) => BARE_NEIGHBOUR.test(line))).toEqual([sample]);
});

it("draws a state as on only where its value says so", () => {
  const sample = ".btn[aria-busy] {";
  expect([...allLines, sample].filter((line) => STATE_WITHOUT_VALUE.test(line))).toEqual([sample]);
});
