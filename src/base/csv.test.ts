import { expect, it } from "vitest";
import { toCSV } from "./csv";

it("quotes every cell", () => {
  expect(
    toCSV([
      ["Item", "Qty"],
      ['Pipe 2" long', 3],
      [undefined, 0],
    ]),
  ).toBe('"Item","Qty"\n"Pipe 2"" long","3"\n"","0"');
});
