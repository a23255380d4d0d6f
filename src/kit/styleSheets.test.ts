import { readdirSync, readFileSync } from "node:fs";
import { expect, it } from "vitest";

const SOURCES = new URL("..", import.meta.url);

/** Picks an element by the one before it, of which it names no class: "* + *", "h1 + p". */
const BARE_NEIGHBOUR = /(^|[\s>(])(\*|[a-z][a-z0-9]*) [+~] [^;]*[{,]$/;

// One such rule is enough, whatever stands before it: at each turn of the wheel, Chrome then works out the look of
// those elements anew in every line of every long list. A class or ":not(:first-child)" picks the same.
it("has no style sheet that picks the neighbour of a bare element", () => {
  const lines = readdirSync(SOURCES, { recursive: true, encoding: "utf8" })
    .filter((file) => file.endsWith(".css"))
    .flatMap((file) => readFileSync(new URL(file, SOURCES), "utf8").split("\n"));
  const sample = "  .door h1 + p {";
  expect([...lines, sample].filter((line) => BARE_NEIGHBOUR.test(line))).toEqual([sample]);
});
