import { expect, it } from "vitest";
import { addDays, addMonths, monthISO, todayISO } from "@/base/dates";
import type { BizState } from "@/store/bizState";
import { anEntry, anInvoice, anItem, anOrder, aParty, aPayment, aProduct, aSale } from "@/test/builders";
import { openTestChat } from "./testChat";

const [PHONE, SPACED, ACCOUNT] = ["9812345670", "+91 98123-45671", "50100234567891"];
const [GSTIN, MISTYPED] = ["27AAPFU0939F1ZV", "27AAPFU09"];
const [ADDRESS, MAIL, UPI] = ["14 Gandhi Chowk", "sri@traders.example", "navrangi@okbank"];
const NOTE = `call ${PHONE} or ${SPACED}, gst ${GSTIN.toLowerCase()}, a/c ${ACCOUNT}, thanks`;
const SECRET = /98123|aapfu|501002|gandhi|traders\.example|okbank/gi;

const date = todayISO();
const lastMonth = `${addMonths(monthISO(), -1)}-15`;
const reachable = { phone: PHONE, gstin: GSTIN, address: ADDRESS, email: MAIL };
const paid = (status: "pending" | "bounced") =>
  aPayment({ date, mode: "cheque", note: NOTE, cheque: { no: ACCOUNT, bank: NOTE, date, status } });

/** A business with a phone number, a GSTIN and an account in every field that takes one. */
function books({ business }: BizState): Partial<BizState> {
  const bought = { custPhone: PHONE, custEmail: MAIL, note: NOTE, mode: "credit" } as const;
  const billed = { billPhone: PHONE, billAddress: ADDRESS, billEmail: MAIL, note: NOTE };
  return {
    business: { ...business, ...reachable, upiId: UPI },
    contacts: [aParty({ ...reachable, notes: NOTE, openingBalance: 900, openingPayments: [paid("pending")] })],
    suppliers: [{ id: "sup", name: "Agro Mills", ...reachable }],
    products: [aProduct({ id: "dal", stock: 1, lowAt: 5 })],
    sales: [
      aSale({ ...bought, date: addDays(date, -1), payments: [paid("pending"), paid("bounced")] }),
      aSale({ ...bought, date, invoiceId: "inv" }),
    ],
    invoices: [
      anInvoice({ ...billed, id: "inv", date, billGstin: GSTIN }),
      anInvoice({ ...billed, no: "INV-0002", date: lastMonth, billGstin: MISTYPED }),
    ],
    salesOrders: [anOrder({ date, custPhone: PHONE, note: NOTE })],
    purchaseBills: [
      {
        id: "pb",
        billNo: `B ${PHONE}`,
        phone: PHONE,
        gstin: GSTIN,
        supplierId: "sup",
        date,
        items: [anItem({ productId: "dal" })],
        total: 1180,
        note: NOTE,
      },
    ],
    supplierPayments: [{ ...paid("pending"), supplierId: "sup" }],
    assets: [
      {
        id: "van",
        name: "Van",
        category: "vehicle",
        boughtOn: lastMonth,
        cost: 9000,
        method: "wdv",
        rate: 15,
        status: "active",
        note: NOTE,
      },
    ],
    expenses: [{ id: "exp", date, category: "Fuel", amount: 500, note: NOTE, assetId: "van" }],
    staff: [{ id: "st", name: "Ravi", status: "active", phone: PHONE, email: MAIL }],
    auditLogs: [
      anEntry({
        timestamp: new Date().toISOString(),
        action: "sale.delete",
        outcome: "failure",
        summary: NOTE,
        reason: NOTE,
        failureReason: NOTE,
      }),
    ],
  } as Partial<BizState>;
}

const PERIOD = { from: lastMonth, to: date };
/** Every look-up, and something that shows that it found what there is to find. */
const LOOKUPS: [name: string, args: Record<string, string>, found: string][] = [
  ["party_ledger", { name: "Sri" }, "[number]"],
  ["supplier_ledger", { name: "Agro" }, "[number]"],
  ["product", { name: "Toor" }, "Toor Dal"],
  ["invoice", { number: "1" }, "Sri Traders"],
  ["sales_between", PERIOD, "Sri Traders"],
  ["expenses_between", PERIOD, "[GSTIN]"],
  ["activity_log", PERIOD, "[GSTIN]"],
  ["staff_attendance", {}, "Ravi"],
  ["daily_brief", {}, "Sri Traders"],
  ["collection_plan", {}, "Sri Traders"],
  ["reorder_plan", {}, "Agro Mills"],
  ["gst_status", {}, "[GSTIN]"],
  ["unusual_activity", {}, "[number]"],
  ["assets", { search: "Van" }, "[GSTIN]"],
];

it("sends nothing of the books before Allow, and no phone number, GSTIN, address or account after it", async () => {
  const { biz, bot, chat, allow, requests } = await openTestChat();
  biz.setState(books(biz.getState()));
  const everything = { calls: LOOKUPS.map(([name, args]) => ({ id: name, name, args })) };
  const content = "What should I focus on today?";

  bot.twists.push(everything);
  await chat.send(content);
  await chat.retry();
  const question = { app: "hatu", messages: [{ role: "user", content }], stream: true };
  expect(requests()).toEqual([question, question]);

  bot.twists.push(everything, { reply: "Read." });
  await allow();
  const { data, rounds } = requests()[3] as { data: string; rounds: { results: object[] }[] };
  expect(data).toContain("Sri Traders");
  expect(rounds[0].results).toEqual(LOOKUPS.map(([id, , found]) => ({ id, content: expect.stringContaining(found) })));
  expect(bot.received.join().match(SECRET)).toBeNull();
});
