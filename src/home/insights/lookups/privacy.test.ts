import { expect, it } from "vitest";
import { anEntry, anInvoice, anOrder, aParty, aPayment, aProduct } from "@/test/builders";
import { noPhones, textToSend } from "../noPhones";
import { aiSnapshot } from "../snapshot/aiSnapshot";
import { aPurchase, booksOf, byCheque, NOW, onCredit, registered } from "@/test/smallBooks";
import { runTool } from "./runTool";

it.each([
  ["Call 98765 43210 today", "Call [number] today"],
  ["+91-98765-43210 or 500 1000 2000", "[number] or [number]"],
  ["of 27aapfu0939f1zv, GSTIN:27AAPFU093912345x", "of [GSTIN], GSTIN:27AAPFU093912345x"],
  ["27AAPFU09391234 9876543210", "[GSTIN] [number]"],
  ["फ़ोन ९८१२३४५६७०, ٩٨١٢٣٤٥٦٧٠", "फ़ोन [number], [number]"],
  ["98123.45670 98123/45671 (098)123-45672", "[number]"],
  ["98.12.34.56.70, \u202a+91 98123\u201145670\u202c", "[number], \u202a[number]\u202c"],
  ["98/10/11/12/13; 98123 | 45670; 98123,45670; 123456789", "[number]; [number]; [number]; [number]"],
  ["27 AAPFU 0939F 1ZV or 27-aapfu0939f1zv", "[GSTIN] or [GSTIN]"],
  ["pay sri.traders@okaxis or 9812345670@ybl, HDFC0001234", "pay [account] or [account], [account]"],
  // What the assistant needs stays, also in the script in which it was typed.
  ["₹1,00,000 on INV-0042, 12 × 1250 = ₹१५०००", "₹1,00,000 on INV-0042, 12 × 1250 = ₹१५०००"],
  ["1250.50 980.75 12500.00 on 17/07/2026 18.07.26", "1250.50 980.75 12500.00 on 17/07/2026 18.07.26"],
  [
    "INV/2026-27/0042, 26-27/000043 of 2026-07-17 11:30, 25kg@45",
    "INV/2026-27/0042, 26-27/000043 of 2026-07-17 11:30, 25kg@45",
  ],
  ["due 12/07/2026 98123 45670", "due 12/07/2026 [number]"],
])("sends %j as %j", (text, sent) => expect(noPhones(text)).toBe(sent));

it("lets no phone, GSTIN, address or bank detail into anything that the assistant reads", () => {
  const [phone, gstin, address, email] = ["9876543210", "29ABCDE1234F1Z0", "Secret Lane", "secret@example.com"];
  const note = `Call ${phone}, ${gstin.toLowerCase()}, a/c 5010 0234 5678`;
  const reach = { phone, gstin, address, email };
  const cheque = { ...byCheque(5, { bank: "Secret Bank", status: "bounced" }), note };
  const invoice = (billGstin: string) =>
    anInvoice({ date: "2026-06-05", billGstin, billPhone: phone, billAddress: address, billEmail: email, note });
  const state = booksOf({
    business: { ...registered, ...reach },
    contacts: [aParty({ ...reach, notes: note, openingBalance: 50, openingPayments: [cheque] })],
    sales: [onCredit("Sri", "2026-07-10", 900, { custPhone: phone, note, payments: [aPayment({ note }), cheque] })],
    invoices: [invoice(gstin), invoice("29 secret")],
    salesOrders: [anOrder({ custPhone: phone, note })],
    suppliers: [{ id: "s1", name: "Sri Mills", ...reach }],
    purchaseBills: [aPurchase({ supplierId: "s1", ...reach, billNo: phone, note, total: 70 })],
    supplierPayments: [{ ...cheque, supplierId: "s1" }],
    products: [
      aProduct({
        name: "Sri Soap",
        lowAt: 5,
        supplierPhone: phone,
        stockLog: [{ date: "2026-07-01", time: "", delta: 1, reason: "adjust", note, after: 0 }],
      }),
    ],
    expenses: [{ id: "e1", date: "2026-07-03", category: "Rent", amount: 10, assetId: "a1", note }],
    assets: [{ id: "a1", name: "Van", category: "vehicle", cost: 9, boughtOn: "2025-04-01", status: "active", note }],
    auditLogs: [
      anEntry({ action: "sale.delete", summary: note, outcome: "denied", failureReason: note, reason: note }),
    ],
  });

  const args = { name: "sri", number: "1", from: "2026-01-01", to: "2026-12-31" };
  const withNotes = [
    "party_ledger",
    "supplier_ledger",
    "expenses_between",
    "activity_log",
    "unusual_activity",
    "assets",
  ];
  const others = [
    "product",
    "invoice",
    "sales_between",
    "daily_brief",
    "collection_plan",
    "reorder_plan",
    "gst_status",
  ];
  const answer = (name: string) => runTool(state, { name, args }, NOW);
  const noted = [...withNotes.map(answer), JSON.stringify(aiSnapshot(state, NOW))];
  for (const text of noted) expect(text).toContain("Call [number], [GSTIN], a/c [number]");
  for (const text of [...noted, ...others.map(answer)])
    expect(text).not.toMatch(/98765|abcde|secret|0234|"error"|"found":false/i);
});

it("hides a phone number typed as a name, and keeps dates, sizes and the numbers of bills", () => {
  const name = "Sri 98765 43210";
  const state = booksOf({
    contacts: [aParty({ name, phone: "" })],
    sales: [onCredit(name, "2026-07-10", 900), onCredit("+919876543210", "2026-07-11", 50)],
    invoices: [anInvoice({ no: "2026-27-0001", billTo: name })],
    products: [aProduct({ name: "Screw 10-12-14-16", stock: 0, lowAt: 5, supplier: "9876543210" })],
  });
  const args = { name: "sri", from: "2026-01-01", to: "2026-12-31" };
  const answer = (tool: string, number = "") => runTool(state, { name: tool, args: { ...args, number } }, NOW);
  const summary = textToSend(aiSnapshot(state, NOW));
  const tools = ["party_ledger", "sales_between", "daily_brief", "collection_plan", "reorder_plan"];
  for (const text of [summary, ...tools.map((tool) => answer(tool))]) {
    expect(text).toContain("(hidden)");
    expect(text).not.toContain("98765");
  }
  expect(JSON.parse(summary)).toMatchObject({
    asOf: aiSnapshot(state, NOW).asOf,
    stock: { outOfStock: ["Screw 10-12-14-16"] },
  });
  expect(JSON.parse(answer("invoice", "2026-27-0001"))).toMatchObject({ no: "2026-27-0001", party: "Sri (hidden)" });
  expect(JSON.parse(answer("invoice", "7"))).toMatchObject({ latest: ["2026-27-0001"] });
});
