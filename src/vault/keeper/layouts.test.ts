import { expect, it } from "vitest";
import { createCipher } from "../cipher/cipher";
import type { Fields } from "../journal/journalOps";
import { createBoxing } from "../staff/boxing";
import { findFields, parseDocument, valueTexts } from "./documentText";
import { createLayouts } from "./layouts";
import { createTextCache } from "./textCache";

const bills = (letter: string, count: number) => Array.from({ length: count }, (_, at) => ({ id: letter + at }));

/** A business that was just opened. `save` answers how many records it had to send. */
function opened() {
  const texts = createTextCache(createBoxing(createCipher()));
  let sent = 0;
  const layouts = createLayouts(async (first, learnt) => {
    sent += learnt.length;
    texts.learn(first, learnt);
  });
  const stored = { tags: ["a", { id: "b" }], invoiceSeq: 7, business: { name: "Kale" }, sales: bills("s", 500) };
  const text = new TextEncoder().encode(JSON.stringify(stored));
  const { document, found } = parseDocument(text);
  texts.open(layouts.adopt(found), valueTexts(text, findFields(text)));

  async function save(saved: Fields) {
    sent = 0;
    const written = await texts.write(await layouts.describe(saved), null);
    expect(new TextDecoder().decode(written)).toBe(JSON.stringify(saved));
    return sent;
  }
  return { document: document as typeof stored, save, forget: layouts.forget };
}

it.each<[string, number, (sales: Fields[]) => unknown[]]>([
  ["nothing", 0, (sales) => sales],
  ["a new bill and a far one paid", 2, (sales) => [{ id: "n" }, ...sales.with(498, { id: "s498", paid: 5 })]],
  ["300 new bills", 300, (sales) => [...bills("n", 300), ...sales]],
  ["300 bills deleted", 0, (sales) => sales.toSpliced(100, 300)],
  ["another order", 0, (sales) => sales.toReversed()],
])("after %s, a save sends %i records and the next one none", async (_, count, change) => {
  const { document, save } = opened();
  const sales = change(document.sales);
  expect(await save({ ...document, sales })).toBe(count);
  expect(await save({ ...document, sales: [...sales] })).toBe(0);
});

it("writes a list whole once it holds something else than records", async () => {
  const { document, save } = opened();
  expect(await save({ ...document, sales: [...document.sales, undefined] })).toBe(0);
});

it("sends every record once the keeper has forgotten them, also when that was during a save", async () => {
  const { document, save, forget } = opened();
  const saving = save(document);
  forget();
  await saving;
  expect(await save(document)).toBe(501);
});
