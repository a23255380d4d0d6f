/*
 * Checks that devices which changed the same books apart hold equal books once each has taken in
 * all journal entries in the server's order. A story gives the starting books, the snapshots each
 * device went through and the books expected at the end; findChanges turns neighbouring snapshots
 * into ops, and applyRuns takes these in pages of several sizes. Some stories also go through
 * mergeDocuments, which sees just the base and two final copies. The tests after that give
 * applyRuns hand-made cases: a crash, a restored file, repeated and malformed ops, and long lists
 * whose positions shift.
 */
import { expect, it } from "vitest";
import type { Run } from "./applyOps";
import { applyRuns } from "./applyRuns";
import { findChanges } from "./changes";
import type { Fields, JournalOp } from "./journalOps";
import { mergeDocuments } from "./mergeDocuments";

const rice = (fields: Fields) => ({ products: [{ id: "rice", name: "Rice", ...fields }] });
/**
 * The stock is a quantity, so differences add up: two devices that each go from 10 to 7 leave 10 -
 * 3 - 3 = 4.
 */
const medicine = (qty: number) => ({ id: "m", name: "Paracetamol", qty });
/**
 * Payments are told apart by `id`. Two devices that each took money need different ids here, or
 * their payments would count as one.
 */
const pay = (id: string, amount: number, fields: Fields = {}) => ({ id, mode: "cash", amount, ...fields });
/**
 * A credit sale of 1000 and its invoice, each naming the other. The payments sit on the sale but
 * the paid amount on the invoice, so a story has to keep the two in step, up to the bill's amount:
 * payments of 700 and 600 go with a paid amount of 1000. `fields` is spread last and can override,
 * as where `invoiceId` is set to undefined for a sale not billed yet.
 */
const bill = (paidAmount: number, fields: Fields) => ({
  sales: [{ id: "s", date: "2026-07-17", mode: "credit", amount: 1000, invoiceId: "i", ...fields }],
  invoices: [{ id: "i", saleId: "s", paidAmount, items: [] }],
});
/**
 * `fields` lands on the payment, beside `cheque` and not inside it. A bank date therefore merges
 * apart from the cheque's status.
 */
const cheque = (status: string, fields: Fields = {}) => ({
  payments: [pay("c", 400, { cheque: { status }, ...fields })],
});
/**
 * An order for 10 pieces. `supplies` holds what each invoice delivered, and the invoice ids are
 * taken from its keys, so the two can't disagree: `{ a: [4], b: [6] }` gives the ids a and b. The
 * status and the supplied sum are not derived; the caller has to pass "done" and 10 to match.
 */
const supply = (status: string, supplied: number | undefined, supplies?: Record<string, number[]>) => ({
  salesOrders: [{ id: "o", status, items: [{ qty: 10, supplied }], supplies, invoiceIds: Object.keys(supplies ?? {}) }],
});
/**
 * The same order after invoice i was deleted: `supplies` is empty and the 4 pieces are noted under
 * `takenBack`. With a supplied quantity the invoice is listed again, which is how the order looks
 * once a payment has brought the deleted bill back. Undefined, or 0, leaves the list empty.
 */
const takenBack = (status: string, supplied: number | undefined) => {
  const [order] = supply(status, supplied, {}).salesOrders;
  return { salesOrders: [{ ...order, invoiceIds: supplied ? ["i"] : [], takenBack: { i: [4] } }] };
};
/**
 * A sale with one credit note for each further argument, all under the id n. Called with a total
 * and no note, as in `returned(0)`, it shows the books after the return was deleted.
 */
const returned = (total: number, ...notes: Fields[]) => ({
  sales: [{ id: "s", amount: 500, returned: total, refunded: 0 }],
  creditNotes: notes.map((note) => ({ id: "n", saleId: "s", total, ...note })),
});
/**
 * What a deleted return leaves behind, matching the ids that `returned` uses. Its goods leave the
 * stock again: rice goes from 5 to 3, the -2 noted here.
 */
const UNDONE = { id: "mv", kind: "returnDeleted", billId: "s", noteId: "n", goods: { rice: { stock: -2 } } };
/**
 * Has no id; the stories expect `metal` to tell the records apart. Gold raised to 6100 on one
 * device and silver to 72 on another then both hold.
 */
const rate = (metal: string, perGram: number) => ({ metal, rate: perGram });
/**
 * Matched by `ingredientId` in the same way: milk raised from 1 to 2 on one device and sugar added
 * on the other both end up in the recipe.
 */
const part = (ingredientId: string, qty: number) => ({ ingredientId, qty });
/**
 * Allergies are one string with commas, not a list. applyChange hands this field to mergedPieces
 * when its parent is `clinicPatients`, so an addition and a removal made apart can both count.
 */
const allergic = (allergies: string) => ({ clinicPatients: [{ id: "p", allergies }] });
const project = (...tasks: Fields[]) => ({ projects: [{ id: "p", tasks }] });

/** The same books, whatever the order within lists. */
const sorted = (books: object): unknown =>
  JSON.parse(JSON.stringify(books), (_, value: unknown) =>
    Array.isArray(value) ? value.toSorted((a, b) => JSON.stringify(a).localeCompare(JSON.stringify(b))) : value,
  );

/** What devices go through from the same books, in the order in which the server gets their entries. */
interface Story {
  what: string;
  base: Fields;
  /**
   * One list for each device, holding its snapshots in turn. Each snapshot is laid over `base`,
   * not over the one before it, so a later step has to repeat what an earlier one changed and
   * should still hold. All entries of the first device reach the server before those of the
   * second.
   */
  devices: Fields[][];
  /**
   * Laid over `base` as well, so it names just what ends up different. The order within lists
   * doesn't matter, since `sorted` is applied to both sides.
   */
  books: Fields;
}

/** Stories that a merge of two whole copies ends alike. */
const EITHER_WAY: Story[] = [
  {
    what: "two first returns",
    base: { sales: [{ id: "s" }] },
    devices: [[{ sales: [{ id: "s", returned: 100 }] }], [{ sales: [{ id: "s", returned: 100 }] }]],
    books: { sales: [{ id: "s", returned: 200 }] },
  },
  {
    what: "two first deliveries into a godown and a batch",
    base: { ...rice({}), godowns: [{ id: "g" }] },
    devices: [
      [rice({ stockAt: { g: 5 }, batches: [{ no: "B1", qty: 5 }], stockLog: [{ delta: 5 }] })],
      [rice({ stockAt: { g: 5 }, batches: [{ no: "B1", qty: 5, mrp: 60 }], stockLog: [{ delta: 5 }] })],
    ],
    books: rice({
      stockAt: { g: 10 },
      batches: [{ no: "B1", qty: 10, mrp: 60 }],
      stockLog: [{ delta: 5 }, { delta: 5 }],
    }),
  },
  {
    what: "a new price for wholesalers and one for distributors",
    base: rice({ prices: { wholesale: 90, distributor: 80 } }),
    devices: [
      [rice({ prices: { wholesale: 95, distributor: 80 } })],
      [rice({ prices: { wholesale: 90, distributor: 85 } })],
    ],
    books: rice({ prices: { wholesale: 95, distributor: 85 } }),
  },
  {
    what: "the first bank account, and another one elsewhere",
    base: { business: { name: "Sri Traders" } },
    devices: [
      [{ business: { name: "Sri Traders", bankAccounts: [{ id: "a" }] } }],
      [
        { business: { name: "Sri & Sons", bankAccounts: [{ id: "b" }, { id: "c" }] } },
        { business: { name: "Sri & Sons", bankAccounts: [{ id: "b" }] } },
      ],
    ],
    books: { business: { name: "Sri & Sons", bankAccounts: [{ id: "a" }, { id: "b" }] } },
  },
  {
    what: "a letter begun twice",
    base: { invoiceSeqBy: {} },
    devices: [[{ invoiceSeqBy: { A: 2 } }, { invoiceSeqBy: { A: 3 } }], [{ invoiceSeqBy: { A: 2, B: 2 } }]],
    books: { invoiceSeqBy: { A: 4, B: 2 } },
  },
  {
    what: "two payments on one invoice",
    base: bill(0, {}),
    devices: [[bill(300, { payments: [pay("a", 300)] })], [bill(250, { payments: [pay("b", 250)] })]],
    books: bill(550, { payments: [pay("a", 300), pay("b", 250)] }),
  },
  {
    what: "more paid than the bill",
    base: bill(0, {}),
    devices: [[bill(700, { payments: [pay("a", 700)] })], [bill(600, { payments: [pay("b", 600)] })]],
    books: bill(1000, { payments: [pay("a", 700), pay("b", 600)] }),
  },
  {
    what: "a payment on a bill that was collected by hand",
    base: bill(0, {}),
    devices: [[bill(1000, { collected: true })], [bill(250, { payments: [pay("b", 250)] })]],
    books: bill(1000, { collected: true, payments: [pay("b", 250)] }),
  },
  {
    what: "two receipts on old udhar",
    base: { contacts: [{ id: "c" }] },
    devices: [
      [{ contacts: [{ id: "c", openingPayments: [pay("a", 10)] }] }],
      [{ contacts: [{ id: "c", openingPayments: [pay("b", 20)] }] }],
    ],
    books: { contacts: [{ id: "c", openingPayments: [pay("a", 10), pay("b", 20)] }] },
  },
  {
    what: "a return deleted, and what its goods cost filled in elsewhere",
    base: { ...rice({ stock: 5 }), ...returned(200, { cost: 0 }) },
    devices: [
      [{ ...rice({ stock: 3 }), ...returned(0), billMoves: [UNDONE] }],
      [{ ...rice({ stock: 5 }), ...returned(200, { cost: 80 }) }],
    ],
    books: { ...rice({ stock: 3 }), ...returned(0), billMoves: [UNDONE] },
  },
  {
    what: "goods of a bill moved by what only a newer release does",
    base: { ...rice({ stock: 5 }), sales: [{ id: "s" }] },
    devices: [
      [{ ...rice({ stock: 3 }), sales: [{ id: "s" }], billMoves: [{ ...UNDONE, kind: "lent" }] }],
      [{ ...rice({ stock: 5 }), sales: [{ id: "s", note: "Paid" }] }],
    ],
    books: { ...rice({ stock: 3 }), sales: [{ id: "s", note: "Paid" }], billMoves: [{ ...UNDONE, kind: "lent" }] },
  },
  {
    what: "two first deliveries on one order",
    base: supply("open", undefined),
    devices: [[supply("part", 4, { a: [4] })], [supply("part", 6, { b: [6] })]],
    books: supply("done", 10, { a: [4], b: [6] }),
  },
  {
    what: "an order billed in full, and one of its invoices deleted",
    base: supply("part", 4, { a: [4] }),
    devices: [[supply("open", 0, {})], [supply("done", 10, { a: [4], b: [6] })]],
    books: supply("part", 6, { b: [6] }),
  },
  {
    what: "orders taken from a link",
    base: { linkInboxDone: ["a"] },
    devices: [[{ linkInboxDone: ["b", "a"] }], [{ linkInboxDone: ["c", "a"] }]],
    books: { linkInboxDone: ["a", "b", "c"] },
  },
  {
    what: "different fields of profile and preferences",
    base: { business: { name: "Sri", city: "Pune" }, invoicePrefs: { prefix: "INV-", pad: 4 } },
    devices: [
      [{ business: { name: "Sri & Sons", city: "Pune" }, invoicePrefs: { prefix: "S/", pad: 4 } }],
      [{ business: { name: "Sri" }, invoicePrefs: { prefix: "INV-", pad: 6 } }],
    ],
    books: { business: { name: "Sri & Sons" }, invoicePrefs: { prefix: "S/", pad: 6 } },
  },
  {
    what: "today's rates of two metals",
    base: { business: { jewellery: { defaultGstRate: 3, rates: [rate("Gold", 6000), rate("Silver", 70)] } } },
    devices: [
      [{ business: { jewellery: { defaultGstRate: 3, rates: [rate("Gold", 6100), rate("Silver", 70)] } } }],
      [{ business: { jewellery: { defaultGstRate: 3, rates: [rate("Gold", 6000), rate("Silver", 72)] } } }],
    ],
    books: { business: { jewellery: { defaultGstRate: 3, rates: [rate("Gold", 6100), rate("Silver", 72)] } } },
  },
  {
    what: "the first rates of two metals",
    base: { business: { name: "Sri" } },
    devices: ["Gold", "Silver"].map((metal) => [
      { business: { name: "Sri", jewellery: { rates: [rate(metal, 70)] } } },
    ]),
    books: { business: { name: "Sri", jewellery: { rates: [rate("Gold", 70), rate("Silver", 70)] } } },
  },
  {
    what: "two holidays and properties of leads",
    base: { attendanceRule: { holidays: ["2026-08-15"] }, leadCustom: [{ key: "city" }] },
    devices: ["10-02", "11-08"].map((day) => [
      {
        attendanceRule: { holidays: ["2026-08-15", `2026-${day}`] },
        leadCustom: [{ key: "city" }, { key: day }],
      },
    ]),
    books: {
      attendanceRule: { holidays: ["2026-08-15", "2026-10-02", "2026-11-08"] },
      leadCustom: [{ key: "city" }, { key: "10-02" }, { key: "11-08" }],
    },
  },
  {
    what: "one recipe, the weekly days off and shortcuts",
    base: { recipes: { tea: [part("milk", 1)] }, attendanceRule: { weeklyOffs: [0] }, shortcuts: { sale: "F2" } },
    devices: [
      [{ recipes: { tea: [part("milk", 2)] }, attendanceRule: { weeklyOffs: [0, 6] }, shortcuts: { sale: "F4" } }],
      [
        {
          recipes: { tea: [part("milk", 1), part("sugar", 1)], lassi: [part("curd", 1)] },
          attendanceRule: { weeklyOffs: [0, 3] },
          shortcuts: { sale: "F2", bill: "F3" },
        },
      ],
    ],
    books: {
      recipes: { tea: [part("milk", 2), part("sugar", 1)], lassi: [part("curd", 1)] },
      attendanceRule: { weeklyOffs: [0, 3, 6] },
      shortcuts: { sale: "F4", bill: "F3" },
    },
  },
  {
    what: "goods for a godown that is deleted",
    base: { ...rice({ stock: 0 }), godowns: [{ id: "g" }] },
    devices: [[{ godowns: [] }], [rice({ stock: 5, stockAt: { g: 5 } })]],
    books: { ...rice({ stock: 5, stockAt: {} }), godowns: [] },
  },
  {
    what: "a milestone that is collected, and deleted elsewhere",
    base: { deals: [{ id: "d", milestones: [{ id: "m" }] }] },
    devices: [
      [{ deals: [{ id: "d", milestones: [{ id: "m", paid: true }] }] }],
      [{ deals: [{ id: "d", milestones: [] }] }],
    ],
    books: { deals: [{ id: "d", milestones: [{ id: "m", paid: true }] }] },
  },
  {
    what: "a clinic's stock, tasks and milestones",
    base: { clinicInventory: [medicine(10)], ...project({ id: "t" }), deals: [{ id: "d", milestones: [] }] },
    devices: ["a", "b"].map((id) => [
      {
        clinicInventory: [medicine(7)],
        ...project({ id: "t", comments: [{ id }] }, { id }),
        deals: [{ id: "d", milestones: [{ id }] }],
      },
    ]),
    books: {
      clinicInventory: [medicine(4)],
      ...project({ id: "t", comments: [{ id: "a" }, { id: "b" }] }, { id: "a" }, { id: "b" }),
      deals: [{ id: "d", milestones: [{ id: "a" }, { id: "b" }] }],
    },
  },
];

const MERGE_INTO_KEPT = { action: "crm.contacts_merge", entityId: "kept" };
const PARTY = { id: "c", openingBalance: 900 };
const receipts = (...openingPayments: Fields[]) => ({ ...PARTY, openingPayments });
/**
 * The books after party c was merged into `kept`: c is gone, its 900 has moved, and the log line
 * names the party that took it over. The moved balance counts as an addition. Where `kept` had 100
 * and another device typed 50 meanwhile, the books end at 50 + 900 = 950. No device's step holds
 * the note about c in `deletedRecords`; applying the entries has to produce it.
 */
const merged = { contacts: [{ id: "kept", openingBalance: 900 }], auditLogs: [{ id: "l", ...MERGE_INTO_KEPT }] };

/**
 * A bounce holds whether the clearing comes before or after it, because applyChange returns the
 * present value where `unbounces` applies. The bill falls from 400 to 0 paid, while the bank date
 * stays, being a field that only the clearing device changed. The supplier's payment follows the
 * same rule without a bill beside it.
 */
const BOUNCED: Story = {
  what: "a cheque cleared, and bounced",
  base: { ...bill(400, cheque("pending")), supplierPayments: cheque("pending").payments },
  devices: [
    [
      {
        ...bill(400, cheque("cleared", { bankDate: "2026-07-17" })),
        supplierPayments: cheque("cleared").payments,
      },
    ],
    [{ ...bill(0, cheque("bounced")), supplierPayments: cheque("bounced").payments }],
  ],
  books: {
    ...bill(0, cheque("bounced", { bankDate: "2026-07-17" })),
    supplierPayments: cheque("bounced").payments,
  },
};

/** Deletions that another device's payment or delivery crosses, and the like: who comes first makes no difference. */
const LATE_WORK: Story[] = [
  {
    what: "a part-paid bill, deleted and paid",
    base: bill(300, { payments: [pay("a", 300)] }),
    devices: [[{ sales: [], invoices: [] }], [bill(550, { payments: [pay("a", 300), pay("b", 250)] })]],
    books: bill(550, { payments: [pay("a", 300), pay("b", 250)] }),
  },
  {
    what: "a bill deleted, and its party merged into another",
    base: bill(300, { payments: [pay("a", 300)], custId: "c" }),
    devices: [[{ sales: [], invoices: [] }], [bill(300, { payments: [pay("a", 300)], custId: "kept" })]],
    books: {
      sales: [],
      invoices: [],
      deletedRecords: bill(300, { payments: [pay("a", 300)], custId: "kept" }).sales,
    },
  },
  {
    what: "a party deleted, and its old udhar paid",
    base: { contacts: [PARTY] },
    devices: [[{ contacts: [] }], [{ contacts: [receipts(pay("a", 10))] }]],
    books: { contacts: [receipts(pay("a", 10))] },
  },
  {
    what: "a party merged into another, and its old udhar paid",
    base: { contacts: [PARTY, { id: "kept" }], auditLogs: [] },
    devices: [[merged], [{ contacts: [receipts(pay("a", 10)), { id: "kept" }] }]],
    books: {
      ...merged,
      contacts: [{ ...merged.contacts[0], openingPayments: [pay("a", 10)] }],
      deletedRecords: [{ id: "c", mergedInto: "kept", openingBalance: 900 }],
    },
  },
  {
    what: "a party merged into another, and that one's old balance typed anew",
    base: { contacts: [PARTY, { id: "kept", openingBalance: 100 }], auditLogs: [] },
    devices: [
      [{ ...merged, contacts: [{ id: "kept", openingBalance: 1000 }] }],
      [{ contacts: [PARTY, { id: "kept", openingBalance: 50 }] }],
    ],
    books: {
      ...merged,
      contacts: [{ id: "kept", openingBalance: 950 }],
      deletedRecords: [{ id: "c", mergedInto: "kept", openingBalance: 900 }],
    },
  },
  {
    what: "an old balance typed anew twice, by as much as an earlier merge had brought",
    base: {
      contacts: [{ id: "kept", openingBalance: 1000 }],
      deletedRecords: [{ id: "c", mergedInto: "kept", openingBalance: 900 }],
    },
    devices: [
      [{ contacts: [{ id: "kept", openingBalance: 1900 }] }],
      [{ contacts: [{ id: "kept", openingBalance: 1900 }] }],
    ],
    books: {
      contacts: [{ id: "kept", openingBalance: 1900 }],
      deletedRecords: [{ id: "c", mergedInto: "kept", openingBalance: 900, isTypedOver: true }],
    },
  },
  {
    what: "a deal deleted, and a part of it paid",
    base: { deals: [{ id: "d", milestones: [{ id: "m", paid: false }] }] },
    devices: [[{ deals: [] }], [{ deals: [{ id: "d", milestones: [{ id: "m", paid: true }] }] }]],
    books: { deals: [{ id: "d", milestones: [{ id: "m", paid: true }] }] },
  },
  BOUNCED,
  {
    what: "a medicine deleted, and delivered",
    base: { clinicInventory: [medicine(10)] },
    devices: [[{ clinicInventory: [] }], [{ clinicInventory: [medicine(15)] }]],
    books: { clinicInventory: [medicine(15)] },
  },
  {
    what: "an order's bill deleted, and paid",
    base: { ...bill(0, {}), ...supply("part", 4, { i: [4] }) },
    devices: [
      [{ sales: [], invoices: [], ...takenBack("open", undefined) }],
      [{ ...bill(250, { payments: [pay("b", 250)] }), ...supply("part", 4, { i: [4] }) }],
    ],
    books: { ...bill(250, { payments: [pay("b", 250)] }), ...takenBack("part", 4) },
  },
].flatMap((story) => [story, { ...story, what: `${story.what} first`, devices: story.devices.toReversed() }]);

/** Copies of one party, of which one may have a receipt. */
const copies = (ids: string[], paid?: string) => ({
  contacts: ids.map((id) => ({ id, openingPayments: id === paid ? [pay("a", 10)] : undefined })),
});
/**
 * `left` lists the parties that remain and, optionally, the one holding the receipt:
 * `mergeInto("x", ["x", "z"], "x")` has y gone into x along with its payment of 10. The log line's
 * id contains the target, so the lines of two crossing merges stay two records.
 */
const mergeInto = (entityId: string, ...left: Parameters<typeof copies>) => ({
  ...copies(...left),
  auditLogs: [{ id: `into ${entityId}`, action: "crm.contacts_merge", entityId }],
});

/**
 * Here the server's order decides, so these stories are not turned round. In each of them y ends
 * up in x, because that merge comes first, and a later merge of x into y or of y into z gives way.
 * The receipt of 10 has to follow y and be there once: if both x and z took it over, just x keeps
 * it. If it was removed from y elsewhere, it goes from x too.
 */
const CROSSED_MERGES: Story[] = [
  {
    what: "two parties merged either way",
    base: copies(["x", "y"]),
    devices: [[mergeInto("x", ["x"])], [mergeInto("y", ["y"])]],
    books: copies(["x"]),
  },
  {
    what: "two parties merged either way, and one paid before",
    base: copies(["x", "y"]),
    devices: [[mergeInto("x", ["x"])], [copies(["x", "y"], "y"), mergeInto("y", ["y"], "y")]],
    books: copies(["x"], "x"),
  },
  {
    what: "a party paid and merged, and merged into a third one elsewhere",
    base: copies(["x", "y", "z"]),
    devices: [[copies(["x", "y", "z"], "y"), mergeInto("x", ["x", "z"], "x")], [mergeInto("z", ["x", "z"])]],
    books: copies(["x", "z"], "x"),
  },
  {
    what: "a paid party merged into two others",
    base: copies(["x", "y", "z"], "y"),
    devices: [[mergeInto("x", ["x", "z"], "x")], [mergeInto("z", ["x", "z"], "z")]],
    books: copies(["x", "z"], "x"),
  },
  {
    what: "a party merged by one who did not know that its receipt was removed",
    base: copies(["x", "y"], "y"),
    devices: [[mergeInto("x", ["x"], "x")], [copies(["x", "y"])]],
    books: copies(["x"]),
  },
].map(({ what, base, devices, books }) => {
  // Looks at the last step of each device alone, so a merge has to be the final step of its story.
  // A device that ends with something else, such as removing a receipt, adds no line.
  const auditLogs = devices.flatMap((steps) => (steps.at(-1) as Partial<ReturnType<typeof mergeInto>>).auditLogs ?? []);
  const deletedRecords = [{ id: "y", mergedInto: "x" }];
  return { what, base: { ...base, auditLogs: [] }, devices, books: { ...books, auditLogs, deletedRecords } };
});

const LATEX = [allergic("Dust, Penicillin, Latex")];
/**
 * Takes Dust out first and then adds Aspirin, with no space after the comma; the books expect the
 * usual separator all the same. `sorted` leaves text alone, so the order of the names counts here:
 * the addition merged last stands before the one merged earlier.
 */
const ASPIRIN = [allergic("Penicillin"), allergic("Penicillin,Aspirin")];

/**
 * Stories checked against the server's order but not as a merge of two copies. Quantities add up
 * even across a deletion: stock of 10, less 9 on the first device, 2 on the second and 4 on the
 * third, ends at -5. Pay does not add up. The later entry sets 16,000 and brings "monthly" back
 * with it, though its device changed the amount alone, so that a daily rate never meets a monthly
 * sum.
 */
const IN_SERVER_ORDER: Story[] = [
  ...LATE_WORK,
  ...CROSSED_MERGES,
  {
    what: "an allergy noted, and another one taken out and a third noted elsewhere",
    base: allergic("Dust, Penicillin"),
    devices: [LATEX, ASPIRIN],
    books: allergic("Penicillin, Aspirin, Latex"),
  },
  {
    what: "the same allergies the other way round",
    base: allergic("Dust, Penicillin"),
    devices: [ASPIRIN, LATEX],
    books: allergic("Penicillin, Latex, Aspirin"),
  },
  {
    what: "a paid bill deleted by two who knew of the payment",
    base: bill(300, { payments: [pay("a", 300)] }),
    devices: [[{ sales: [], invoices: [] }], [{ sales: [], invoices: [] }]],
    books: { sales: [], invoices: [], deletedRecords: bill(300, { payments: [pay("a", 300)] }).sales },
  },
  {
    what: "an item deleted, and sold twice elsewhere",
    base: rice({ stock: 10 }),
    devices: [[{ products: [] }], [rice({ stock: 8 }), rice({ stock: 5 })]],
    books: rice({ stock: 5 }),
  },
  {
    what: "an item sold and deleted, and changed on two other devices",
    base: rice({ stock: 10 }),
    devices: [
      [rice({ stock: 1 }), { products: [] }],
      [rice({ stock: 8, price: 5 })],
      [rice({ stock: 7 }), rice({ stock: 6 })],
    ],
    books: rice({ stock: -5, price: 5 }),
  },
  {
    what: "a cheque removed, and cleared elsewhere",
    base: bill(400, cheque("pending")),
    devices: [[bill(0, { payments: [] })], [bill(400, cheque("cleared"))]],
    books: bill(400, cheque("cleared")),
  },
  {
    what: "a sale paid twice and deleted",
    base: bill(0, {}),
    devices: [
      [bill(300, { payments: [pay("a", 300)] })],
      [bill(250, { payments: [pay("b", 250)] })],
      [{ sales: [], invoices: [{ id: "i", deletedSaleId: "s", paidAmount: 0 }] }],
    ],
    books: {
      sales: bill(0, { payments: [pay("a", 300), pay("b", 250)] }).sales,
      invoices: [{ id: "i", deletedSaleId: "s", paidAmount: 550 }],
    },
  },
  {
    what: "a sale paid and billed, and deleted by somebody who knew neither",
    base: { sales: bill(0, { invoiceId: undefined }).sales, invoices: [] },
    devices: [[bill(0, {}), bill(300, { payments: [pay("a", 300)] })], [{ sales: [] }]],
    books: bill(300, { payments: [pay("a", 300)] }),
  },
  {
    what: "the pay raised, and turned into one by the day elsewhere",
    base: { staff: [{ id: "r", salary: 15_000, salaryType: "monthly" }] },
    devices: [
      [{ staff: [{ id: "r", salary: 600, salaryType: "daily" }] }],
      [{ staff: [{ id: "r", salary: 16_000, salaryType: "monthly" }] }],
    ],
    books: { staff: [{ id: "r", salary: 16_000, salaryType: "monthly" }] },
  },
  {
    what: "a sale deleted, and what its goods cost filled in elsewhere",
    base: { sales: [{ id: "s", amount: 500, cost: 0, lines: [{ productId: "rice", qty: 1, cost: 0 }] }] },
    devices: [
      [{ sales: [] }],
      [{ sales: [{ id: "s", amount: 500, cost: 80, lines: [{ productId: "rice", qty: 1, cost: 80 }] }] }],
    ],
    books: { sales: [] },
  },
  {
    what: "a godown deleted, and renamed elsewhere",
    base: { godowns: [{ id: "g" }] },
    devices: [[{ godowns: [] }], [{ godowns: [{ id: "g", name: "Back room" }] }]],
    books: { godowns: [] },
  },
];

it.each([...EITHER_WAY, ...IN_SERVER_ORDER])(
  "ends with the same books everywhere: $what",
  ({ base: before, devices, books }) => {
    // Comes first so that a story with its own `deletedRecords` keeps them. For the others the
    // empty list is part of the expected books too, so a note left behind by mistake fails the
    // test.
    const base = { deletedRecords: [], ...before };
    const states = devices.map((steps) => [base, ...steps.map((step) => ({ ...base, ...step }))]);
    // One entry for each step. `slice(1)` skips the base and shifts the index by one, so `its[at]`
    // is the snapshot just before `state`.
    const server = states.flatMap((its, device) =>
      its.slice(1).map((state, at) => ({ device, ops: findChanges(its[at], state) })),
    );
    // The last one changed nothing itself.
    [...states, [base]].forEach((its, device) => {
      // A page of 1 puts a border between any two entries, 2 makes some of them meet in one call,
      // and 200 is more than a story has, so everything comes at once. The result must not depend
      // on where the borders fall.
      for (const pageSize of [1, 2, 200]) {
        // A device starts from its own last snapshot, which holds its changes before the server
        // has returned them. The result of one page is the start of the next.
        let document = its.at(-1)!;
        for (let from = 0; from < server.length; from += pageSize) {
          const runs = server.slice(from).flatMap(({ device: by, ops }, at): Run[] => {
            // The device's own entries are repeated from here to the end, even those beyond the
            // page, and marked `ahead` there. With entries A and B from two devices and pages of
            // 1, B's device first takes A as new and its own B as had and ahead; on the next page
            // B comes back from the server, no longer ahead.
            if (by === device) return [{ ops, mode: "had", ahead: at >= pageSize }];
            // Another device's entry beyond the page is left out, as this device has not received
            // it yet.
            return at < pageSize ? [{ ops, mode: "new" }] : [];
          });
          document = applyRuns(document, runs);
        }
        expect(sorted(document), `device ${device}, pages of ${pageSize}`).toEqual(sorted({ ...base, ...books }));
      }
    });
  },
);

it.each([...EITHER_WAY, BOUNCED])("merges two copies alike, both ways round: $what", ({ base, devices, books }) => {
  // Takes the two final copies, so each story used here needs exactly two devices. Steps in
  // between are invisible: bank account c, added and removed again, leaves no trace.
  const [one, other] = devices.map((steps) => ({ ...base, ...steps.at(-1) }));
  expect(sorted(mergeDocuments(base, one, other))).toEqual(sorted({ ...base, ...books }));
  // The copies change places and the books stay the same, so neither side may be favoured.
  expect(sorted(mergeDocuments(base, other, one))).toEqual(sorted({ ...base, ...books }));
});

it("counts old udhar once when a receipt after a merge of duplicates is found only after a crash", () => {
  // What was on disk at the crash: the merge is in, the receipt is not.
  const saved = { ...merged, deletedRecords: [] as Fields[] };
  const paid = { ...saved, contacts: [{ ...merged.contacts[0], openingPayments: [pay("a", 10)] }] };
  const merging = findChanges({ contacts: [PARTY, { id: "kept" }], auditLogs: [], deletedRecords: [] }, saved);
  const paying = findChanges(saved, paid);
  // The receipt is missing from the saved books, so its entry is applied as new. It is `ahead`
  // because the server has not returned it.
  const found = applyRuns(saved, [{ ops: paying, mode: "new", ahead: true }]);
  // Both entries are in the document by now, so they are repeated as had. Counting the merge again
  // would take the old balance from 900 to 1800.
  const own = [merging, paying].map((ops): Run => ({ ops, mode: "had", ahead: true }));
  const added = findChanges({ contacts: [] }, { contacts: [{ id: "n" }] });
  // Compared without `sorted`, so the place counts as well: the other device's contact goes to the
  // front of the list.
  expect(applyRuns(found, [{ ops: added, mode: "new" }, ...own]).contacts).toEqual([{ id: "n" }, ...paid.contacts]);
});

it("notes a deleted bill as a restored file does, also where the file does not know all its payments", () => {
  const [paid] = bill(300, { payments: [pay("a", 100), pay("b", 200)] }).sales;
  const note = { ...paid, payments: [pay("a", 100)] };
  // The deletion leaves a note with both payments, and the next op brings the file's note with the
  // first one alone. That op has no `f`, so writeOp takes it whole; a merge would keep the payment
  // of 200 that the file does not know.
  const ops: JournalOp[] = [
    { k: "sales", id: "s", d: 1, v: paid },
    { k: "deletedRecords", id: "s", v: note },
  ];
  expect(applyRuns({ sales: [paid], deletedRecords: [] }, [{ ops, mode: "new" }])).toEqual({
    sales: [],
    deletedRecords: [note],
  });
});

it("leaves the very same document when a device's own bill comes back", () => {
  const document = { ...bill(300, { payments: [pay("a", 300)] }), invoiceSeq: 2 };
  const ops = findChanges({ sales: [], invoices: [], invoiceSeq: 1 }, document);
  // Tests for identity, not equality: repeating changes that are already counted has to return the
  // same object, with `invoiceSeq` still 2.
  expect(applyRuns(document, [{ ops, mode: "had" }])).toBe(document);
});

it("finds its records among many changes to one list", () => {
  const sales = Array.from({ length: 30 }, (_, at) => ({ id: `s${at}`, returned: 1 }));
  // Each record goes in at place 0 and pushes the earlier ones back, so a position remembered from
  // one op is wrong after the next.
  const added = sales.map((v) => ({ k: "sales", id: v.id, i: 0, v }));
  const returned = sales.map(({ id }) => ({
    k: "sales",
    id,
    v: { id, returned: 5 },
    f: ["returned"],
    was: { returned: 2 },
  }));
  // s29 was put in last and stands at the front, so removing it moves all the others once more.
  // The later change to it finds no record and has to bring it back.
  const ops: JournalOp[] = [...added, { k: "sales", id: "s29", d: 1 }, ...returned];
  const merged = applyRuns({ sales: [] as typeof sales }, [{ ops, mode: "new" }]);
  // The change from 2 to 5 adds 3 to the 1 that is there, which makes 4 for the 29 sales that
  // remained. The deleted one comes back whole with its 5 and, having no place of its own, goes to
  // the end.
  expect(merged.sales.map((sale) => sale.returned)).toEqual([...Array<number>(29).fill(4), 5]);
});

// Among the ops to be ignored are keys that are not saved, the removal of the whole profile, an id
// on something that is no list, a record whose own id differs from the one named, and a number
// sent as text. A bad op must neither throw nor stop the good one behind it.
it("ignores changes that are malformed or name nothing that is saved, and takes the others", () => {
  const document = { business: { name: "Sri", smtpPass: "word" }, sales: [{ id: "s" }], invoiceSeq: 4 };
  const ops = [
    null,
    "sales",
    { k: "session", v: { kind: "owner" } },
    { k: "__proto__", v: {} },
    { k: "business", d: 1 },
    { k: "business", v: null },
    { k: "business", id: "x", v: { id: "x" } },
    { k: "sales", v: 7 },
    { k: "sales", id: "t" },
    { k: "sales", id: "t", v: { id: "s" } },
    { k: "sales", id: "s", v: { id: "s" }, f: 3 },
    { k: "sales", o: "s" },
    { k: "invoiceSeq", v: "9" },
    { k: "business", v: { name: "Sri & Sons" } },
  ] as JournalOp[];
  // The one valid op replaces the profile and carries no `smtpPass`. changedKey passes such a
  // value through withOwnersFields, and the field has to survive.
  expect(applyRuns(document, [{ ops, mode: "new" }])).toEqual({
    ...document,
    business: { name: "Sri & Sons", smtpPass: "word" },
  });
});

it("finds each of the many records that a page names: old, new, deleted and brought back", () => {
  const item = (at: number, stock: number) => ({ id: `p${at}`, stock });
  const items = (from: number, to: number, stock: number) =>
    Array.from({ length: to - from }, (_, at) => item(from + at, stock));
  const run = (...ops: JournalOp[]): Run => ({ ops, mode: "new" });
  // The op says 10 to 9 whatever the stock is now, so each use takes 1 off an item that is there.
  const sold = ({ id }: { id: string }): JournalOp => ({
    k: "products",
    id,
    f: ["stock"],
    was: { stock: 10 },
    v: { id, stock: 9 },
  });
  // The four runs go into one call, so finding a record by id has to keep up with additions and
  // removals made by earlier runs.
  const { products } = applyRuns({ products: items(0, 20, 10) }, [
    run(...items(20, 25, 10).map((v) => ({ k: "products", id: v.id, v }))),
    run(...items(0, 25, 10).map(sold)),
    run({ k: "products", id: "p23", d: 1 }, { k: "products", id: "p24", d: 1 }),
    run(...items(0, 24, 10).map(sold)),
  ]);
  // Items 0 to 22 were sold twice, 10 - 1 - 1 = 8. Item 23 was deleted in between, so its second
  // sale brings it back with the 9 that the op carries. Item 24 was deleted and not sold again,
  // and stays away.
  expect(products).toEqual([...items(0, 23, 8), item(23, 9)]);
});
