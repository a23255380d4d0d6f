import { expect, it } from "vitest";
import { createCipher } from "../cipher/cipher";
import { randomKeyB64 } from "../cipher/keys";
import { applyOps } from "../journal/applyOps";
import { applyRuns } from "../journal/applyRuns";
import { findChanges } from "../journal/changes";
import type { JournalOp } from "../journal/journalOps";
import { createBoxing } from "./boxing";

const boxing = createBoxing(createCipher());
const key = randomKeyB64();

const shop = {
  business: {
    name: "Sri Traders",
    smtpPass: "mailbox-word",
    securityQuestion: { id: "mother", question: "Mother's name", answer: "Savitri" },
  },
  products: [
    { id: "p1", price: 50, cost: 40, costHistory: [{ cost: 38 }] },
    { id: "p2", price: 5 },
  ],
  sales: [
    { id: "s1", amount: 100, cost: 80, lines: [{ productId: "p1", qty: 2, cost: 40 }] },
    { id: "s2", cost: 0, lines: [] },
  ],
  staff: [{ id: "st1", name: "Ravi", salary: 18000 }],
  salaries: [{ id: "sal1", amount: 18000 }],
  purchaseBills: [{ id: "pur1", total: 4000 }],
  auditLogs: [
    {
      id: "a1",
      actorType: "staff",
      action: "data.import",
      summary: "Bought for ₹4000",
      undo: { importData: { prev: 40 } },
    },
  ],
  clinicInventory: [{ id: "m1", name: "Dolo 650", purchaseCost: 38 }],
  attendanceAudit: [{ id: "aud1", staffId: "st1", why: "In hospital" }],
  suppliers: [{ id: "sup1", name: "Kesar Mills", openingBalance: 71234 }],
  contacts: [{ id: "c1", name: "Ravi" }],
};

it("shows staff neither costs, salaries, what suppliers are owed nor secrets, and gives the owner everything back", async () => {
  const stored = await boxing.boxDocument(shop, key);
  const text = JSON.stringify(stored);
  for (const secret of ["38", "40", "80", "18000", "4000", "71234", "mailbox-word", "Savitri", "hospital"])
    expect(text.replace(/"_o":"[^"]*"/g, "")).not.toContain(secret);

  const { document: seen, setAside } = await boxing.unboxDocument(stored, null);
  expect(seen.products).toMatchObject([
    { price: 50, cost: 0 },
    { id: "p2", price: 5 },
  ]);
  expect(seen.sales).toMatchObject([{ amount: 100, cost: 0, lines: [{ qty: 2, cost: 0 }] }, { lines: [] }]);
  expect(seen.staff).toMatchObject([{ name: "Ravi", salary: 0 }]);
  expect(seen.auditLogs).toMatchObject([{ summary: "", undo: {} }]);
  expect([seen.salaries, seen.purchaseBills]).toEqual([[], []]);
  expect(Object.keys(setAside)).toEqual(["salaries", "purchaseBills"]);

  const back = { ...seen, ...setAside };
  expect((await boxing.unboxDocument(back, key)).document).toEqual(shop);
});

it("keeps the very same sealed text for a record that did not change", async () => {
  const first = await boxing.boxDocument(shop, key);
  const later = await boxing.boxDocument({ ...shop, sales: [{ id: "s3", cost: 1 }, ...shop.sales] }, key);
  expect((later.sales as unknown[])[1]).toBe((first.sales as unknown[])[0]);
});

it("leaves boxes of another key closed", async () => {
  const stored = await boxing.boxDocument(shop, key);
  expect((await boxing.unboxDocument(stored, randomKeyB64())).document).toEqual(stored);
});

it("opens a sealed part only on the record that it was sealed for", async () => {
  const assets = [{ id: "as1", recoveryMethod: "question", securityQuestion: { answer: "planted" } }];
  const stored = (await boxing.boxDocument({ ...shop, assets }, key)) as typeof shop & { assets: object[] };
  const from = (record: object) => ({ _o: (record as { _o: string })._o });
  const salary = from(stored.staff[0]);
  const moved = {
    ...stored,
    business: { ...stored.business, ...from(stored.assets[0]) },
    products: [
      { ...stored.products[0], ...salary },
      { ...stored.products[1], ...from(stored.products[0]) },
    ],
    salaries: [{ id: "sal1", ...salary }],
  };
  expect((await boxing.unboxDocument(moved, key, shop)).document).toMatchObject(shop);

  const strange = (await boxing.unboxDocument(moved, key)).document as typeof shop;
  expect(JSON.stringify([strange.business, strange.products, strange.salaries])).not.toMatch(/18000|planted/);
  const dearer = { ...strange, products: [{ ...strange.products[0], cost: 45 }] };
  expect((await boxing.boxDocument(dearer, key)).products).toEqual([{ id: "p1", price: 50, _o: expect.any(String) }]);

  const changes: JournalOp[] = [
    { k: "business", v: moved.business, f: ["_o"] },
    { k: "products", id: "p1", i: 0, v: moved.products[0], f: ["price", "_o"] },
    { k: "salaries", id: "sal1", i: 0, v: moved.salaries[0], f: ["_o"] },
  ];
  expect(applyOps(shop, await boxing.unboxJournalOps(changes, key), "new")).toEqual(shop);
});

it("opens an item's sealed part also after staff have deleted it, and once it is back", async () => {
  const { products } = (await boxing.boxDocument(shop, key)) as typeof shop;
  const deleted = { ...products[0], seen: products[0] };
  const { document } = await boxing.unboxDocument({ deletedRecords: [deleted] }, key);
  expect(document.deletedRecords).toEqual([{ ...shop.products[0], seen: shop.products[0] }]);
  const { deletedRecords } = await boxing.boxDocument({ deletedRecords: [{ ...shop.products[0] }] }, key);
  expect((await boxing.unboxDocument({ products: deletedRecords }, key)).document.products).toEqual([shop.products[0]]);
});

it("keeps no cost in the note of a party whose id a member has given to a deleted item's note", async () => {
  const books = { contacts: [{ id: "p1", name: "Gupta" }], deletedRecords: [{ ...shop.products[0], name: "Rice" }] };
  const change = (phone: string) => [{ k: "contacts", id: "p1", i: 0, v: { id: "p1", phone }, f: ["phone"] }];
  const merged = applyRuns(books, [
    { ops: change("98000"), mode: "new" },
    { ops: change("98001"), mode: "had", ahead: true },
  ]);
  expect(merged.deletedRecords).toHaveLength(2);
  expect(JSON.stringify(await boxing.boxDocument(merged, key)).replace(/"_o":"[^"]*"/g, "")).not.toMatch(/38|40/);
});

it("carries an owner's change of cost to staff unseen, and a staff member's price to the owner beside the old cost", async () => {
  const dearer = { ...shop, products: [{ ...shop.products[0], cost: 45 }, shop.products[1]] };
  const sent = await boxing.boxJournalOps(findChanges(shop, dearer), key);
  expect(sent).toMatchObject([{ k: "products", id: "p1", f: ["_o"] }]);
  const staffCopy = (await boxing.unboxDocument(await boxing.boxDocument(shop, key), null)).document;
  const staffNow = applyOps(staffCopy, await boxing.unboxJournalOps(sent, null), "new") as typeof shop;
  expect(staffNow.products[0]).toMatchObject({ price: 50, cost: 0 });

  const repriced = { ...staffNow, products: [{ ...staffNow.products[0], price: 60 }, staffNow.products[1]] };
  const answer = await boxing.unboxJournalOps(findChanges(staffNow, repriced), key);
  expect(answer).toMatchObject([{ f: ["price"], v: { price: 60, cost: 45 } }]);
  expect(applyOps(dearer, answer, "new").products[0]).toEqual({ ...dearer.products[0], price: 60 });
});

it("gives the owner a cost that staff set, and the former one when they take it back", async () => {
  const seen = (await boxing.unboxDocument(await boxing.boxDocument(shop, key), null)).document as typeof shop;
  const dearer = { ...seen, products: [{ ...seen.products[0], cost: 45 }, seen.products[1]] };
  const changed = applyOps(shop, await boxing.unboxJournalOps(findChanges(seen, dearer), key), "new");
  const undone = applyOps(changed, await boxing.unboxJournalOps(findChanges(dearer, seen), key), "new");
  expect([changed.products[0].cost, undone.products[0].cost]).toEqual([45, 40]);
});

it("seals the secrets of the profile in the journal too", async () => {
  const [op] = await boxing.boxJournalOps([{ k: "business", v: shop.business }], key);
  expect(JSON.stringify(op)).not.toMatch(/mailbox-word|Savitri/);
  expect(await boxing.unboxJournalOps([op], key)).toEqual([{ k: "business", v: shop.business }]);
});

it("lets the owner, and no staff member, set and clear his fields of the profile", async () => {
  const business = { name: "Sri Traders", smtpPass: "mailbox-word" };
  const arrives = async (changed: object, writersKey: string | null) => {
    const sent = await boxing.boxJournalOps(findChanges({ business }, { business: changed }), writersKey);
    if (writersKey) expect(JSON.stringify(sent)).not.toMatch(/smtpPass|recoveryEmail/);
    return applyOps({ business }, await boxing.unboxJournalOps(sent, key), "new").business;
  };
  const moved = { name: "Sri & Sons", recoveryEmail: "ravi@example.com" };
  expect(await arrives(moved, key)).toEqual(moved);
  expect(await arrives({ name: "Sri Traders" }, key)).toEqual({ name: "Sri Traders" });
  expect(await arrives(moved, null)).toEqual({ ...business, name: "Sri & Sons" });
});

it("gives the owner the costs and old dues back that an import by staff put aside", async () => {
  const { products, suppliers } = (await boxing.unboxDocument(await boxing.boxDocument(shop, key), null)).document;
  const prev = { products, suppliers };
  const entry = { id: "a2", action: "data.import", summary: "", undo: { importData: { prev } } };
  const [op] = await boxing.unboxJournalOps([{ k: "auditLogs", id: "a2", i: 0, v: entry }], key);
  expect(op.v).toMatchObject({
    undo: { importData: { prev: { products: shop.products, suppliers: shop.suppliers } } },
  });
  const { document } = await boxing.unboxDocument({ auditLogs: [entry] }, key);
  expect(document.auditLogs).toMatchObject([op.v]);
});
