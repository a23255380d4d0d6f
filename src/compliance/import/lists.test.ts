import { readFileSync } from "node:fs";
import { expect, it } from "vitest";
import { testShop } from "./testShop";
import type { ImportKind } from "./columns/fields";

const KINDS: Record<string, ImportKind> = {
  Items: "items",
  Customers: "parties",
  Suppliers: "suppliers",
  "Pending bills": "bills",
};
const folder = new URL("lists/", import.meta.url);
const lists = JSON.parse(readFileSync(new URL("lists.json", folder), "utf8"));
it("dumps", () => {
  for (const { file, tab, books } of lists) {
    const { plan, bringIn, shop, dues } = testShop({ business: { gstStatus: "registered" } as never });
    const p = plan(KINDS[tab], new Uint8Array(readFileSync(new URL(file, folder))));
    console.log(
      `=== ${file} [${tab}]\nwant ${JSON.stringify(books)}\ngot  ${p.lines.map((l) => `${l.name}: ${l.summary}`).join(" | ")}\nask  ${[...p.open, p.reading].map((q) => q && q.text + " => " + q.options.map((o) => o.label).join(" / ")).join("\n     ")}\nsums ${p.sums.map((s) => s.label + " " + s.sum)}\nloss ${p.losses.join(" ")}`,
    );
  }
});
