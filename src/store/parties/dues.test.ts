/*
 * Checks the sums behind the khata: what one bill leaves open, whose bill it is, what a party owes
 * in all, and what came in above that. The cases build on the defaults of the builders, where a
 * sale comes to 1000, and change only what they are about. Amounts with paise are compared
 * exactly, so they also hold the rounding in place.
 */
import { describe, expect, it } from "vitest";
import { aParty, aPayment, aSale } from "@/test/builders";
import { overpaid, partyDue, saleBalance } from "./dues";
import { isPartySale } from "./matching";

const aCheque = (amount: number, status: "pending" | "bounced") =>
  aPayment({ amount, mode: "cheque", cheque: { no: "123456", status } });

describe("what a bill still owes", () => {
  // Two collected bills differ only by how they were closed. "cash" is also the mode of a payment
  // on the bill, so a payment closed it and the bounced 200 is owed again: 1000 - 800. "Cash"
  // matches no payment, so it was closed by hand and owes 0. In the last case, 1000 - 500 + 200
  // leaves 700, as the bounced cheque counts for nothing.
  it.each([
    ["a cash sale owes nothing", aSale({ mode: "cash" }), 0],
    ["a credit sale owes all of it", aSale({ mode: "credit" }), 1000],
    ["a part payment lowers it", aSale({ mode: "credit", payments: [aPayment({ amount: 300.5 })] }), 699.5],
    ["a pending cheque counts as paid", aSale({ mode: "credit", payments: [aCheque(1000, "pending")] }), 0],
    ["a bounced cheque does not", aSale({ mode: "credit", payments: [aCheque(1000, "bounced")] }), 1000],
    ["a collected sale owes nothing", aSale({ mode: "credit", collected: true }), 0],
    [
      "one that a payment closed owes what another device takes back from it",
      aSale({
        mode: "credit",
        payments: [aCheque(200, "bounced"), aPayment({ amount: 800 })],
        collected: true,
        collectedMode: "cash",
        collectedDate: aPayment().date,
      }),
      200,
    ],
    [
      "one that was marked as collected by hand, after a payment on the same day, owes nothing",
      aSale({
        mode: "credit",
        payments: [aPayment({ amount: 200 })],
        collected: true,
        collectedMode: "Cash",
        collectedDate: aPayment().date,
      }),
      0,
    ],
    ["returned goods lower it", aSale({ mode: "credit", returned: 400 }), 600],
    [
      "money paid back for returned goods is owed again when the cheque bounces",
      aSale({ mode: "credit", payments: [aCheque(700, "bounced")], returned: 500, refunded: 200 }),
      700,
    ],
  ])("%s", (_, sale, balance) => expect(saleBalance(sale)).toBe(balance));
});

describe("whose bill it is", () => {
  // A phone on the party decides, however it is written; the name counts only for a party without
  // one. Blank names do not match each other.
  it.each([
    [
      "the same phone written otherwise",
      { phone: "098000 00147" },
      { custPhone: "+91 98000 00147", customer: "x" },
      true,
    ],
    ["another phone, though the name fits", { phone: "9800000148" }, { custPhone: "9800000147" }, false],
    ["no phone, and the name fits", { phone: "" }, { custPhone: "9800000147", customer: " sri TRADERS " }, true],
    ["neither phone nor name", { name: " ", phone: "" }, { customer: "", custPhone: "" }, false],
  ])("%s", (_, party, sale, expected) => {
    // Rows that name no customer are billed to Sri Traders, so that only the phone can rule the
    // party out.
    expect(isPartySale(aParty(party), { customer: "Sri Traders", ...sale })).toBe(expected);
  });
});

it("adds the unpaid opening balance to the open bills of a party", () => {
  const party = aParty({ openingBalance: 500, openingPayments: [aPayment({ amount: 200 })] });
  const sales = [
    aSale({ mode: "credit", amount: 0.1 }),
    aSale({ mode: "credit", amount: 0.2 }),
    aSale({ mode: "credit", customer: "Somebody else" }),
  ];
  // The opening balance leaves 500 - 200 = 300, and the two open bills add 0.1 and 0.2. The third
  // bill is somebody else's.
  expect(partyDue(party, sales)).toBe(300.3);
});

it("tells what two devices took twice, which lowers no other bill", () => {
  const party = aParty({ openingBalance: 100, openingPayments: [aPayment({ amount: 60 }), aPayment({ amount: 60 })] });
  const twice = aSale({ mode: "credit", payments: [aPayment({ amount: 1000 }), aPayment({ amount: 700.5 })] });
  // All three bills are made out to the party, since `partyDue` and `overpaid` skip those of
  // others.
  const sales = [twice, aSale({ mode: "credit" }), aSale({ mode: "cash" })].map((sale) => ({
    ...sale,
    customer: party.name,
    custPhone: party.phone,
  }));
  // The excess is 20 on the opening balance and 700.5 on the first bill. It is not set off against
  // the second bill, which still owes its full 1000.
  expect([partyDue(party, sales), overpaid(party, sales)]).toEqual([1000, 720.5]);
});
