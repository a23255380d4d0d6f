import { expect, it } from "vitest";
import { testShop } from "@/compliance/import/testShop";
import { bankBook, isUnbanked } from "@/money/bank/bankBook";
import { matchStatement } from "@/money/bank/matchStatement";
import { parseStatement } from "@/money/bank/parseStatement";
import { reconciler } from "@/money/bank/reconciling";
import { findReturns } from "@/money/bank/returns";
import { tallyWorkbook } from "./tallyWorkbook";
import { DAL, PUNE_BUYER, PUNE_SELLER, SOAP } from "./taxMonth";

/**
 * July to September 2026 at Navrangi Traders in Pune, who come from Tally. Every figure is worked out by hand: never
 * mend one by copying what the program says.
 *
 *   1 July   from Tally    100 soaps at 80, 250.5 kg of dal at 40
 *                          Sri Traders owe 12,500; Kesar Stores have paid 3,000 in advance, which the khata does not take
 *   6 July   INV-0001      Sri Traders, 50 soaps at 200: 10,000 + twice 900                           11,800.00
 *   8 July   INV-0002      Kesar Stores, 20.5 kg of dal at 50: 1,025 + twice 25.63                     1,076.26
 *  10 July   by cheque     Sri Traders, 10,000 with 004512, which bounces, and 5,000 with 004513, which is still on its way
 *  15 July   by UPI        Kesar Stores pay it all
 */
function quarter() {
  const shop = testShop({ business: PUNE_SELLER });
  const { getState: books } = shop.biz;
  const stock = tallyWorkbook(
    ["Particulars", "Quantity", "Rate", "Value"],
    ["Soap", [100, "Nos"], [80, ""], [8000, ""]],
    ["Dal", [250.5, "Kgs"], [40, ""], [10_020, ""]],
  );
  shop.bringIn("items", stock);
  const dues = tallyWorkbook(
    ["Particulars", "Closing Balance"],
    ["Sri Traders", [12_500, "Dr"]],
    ["Kesar Stores", [3000, "Cr"]],
  );
  shop.bringIn("parties", dues);
  const party = (name: string) => books().contacts.find((contact) => contact.name === name)!;
  const idOf = (name: string) => books().products.find((product) => product.name === name)!.id;
  const soap = { ...SOAP, productId: idOf("Soap") };
  const dal = { ...DAL, productId: idOf("Dal") };

  const onCredit = { mode: "credit" };
  const local = { taxType: "cgst-sgst" as const };
  const soaps = [{ ...soap, qty: 50, rate: 200 }];
  books().addInvoice(
    { date: "2026-07-06", billTo: "Sri Traders", billGstin: PUNE_BUYER, items: soaps, ...local },
    onCredit,
  );
  const sacks = [{ ...dal, qty: 20.5, rate: 50 }];
  books().addInvoice({ date: "2026-07-08", billTo: "Kesar Stores", items: sacks, ...local }, onCredit);
  for (const [no, amount] of [["004512", 10_000] as const, ["004513", 5000] as const]) {
    const cheque = { no, status: "pending" as const };
    books().receivePartyPayment(party("Sri Traders").id, { date: "2026-07-10", amount, mode: "cheque", cheque });
  }
  books().receivePartyPayment(party("Kesar Stores").id, { date: "2026-07-15", amount: 1076.26, mode: "upi" });

  /** Saves the matches that the page would offer. */
  function matchBank(statement: string) {
    const book = bankBook(books());
    const { rows } = parseStatement(statement);
    const { banked } = reconciler(
      rows,
      book.filter(isUnbanked),
      findReturns(rows, book).lines,
    )(matchStatement(rows, book));
    books().markBanked(banked);
  }
  return { books, dues: shop.dues, matchBank };
}

/** One column for both directions: the rent of 5,000 is no cheque of 5,000. */
const STATEMENT = `Transaction Date,Transaction Details,Chq / Ref No.,Debit/Credit(₹),Balance(₹)
12 Jul 2026,CLG SRI TRADERS,4512,"10,000.00","60,000.00"
13 Jul 2026,RENT JULY,,"-5,000.00","55,000.00"
14 Jul 2026,CHQ RETURNED FUNDS INSUFFICIENT,4512,"-10,000.00","45,000.00"
15 Jul 2026,UPI KESAR STORES,412345678901,"1,076.26","46,076.26"`;

it("khata, stock and bank book agree with the sums after the statement was matched", () => {
  const { books, dues, matchBank } = quarter();
  matchBank(STATEMENT);
  const bank = () =>
    bankBook(books()).map(({ amount, cheque, bankDate }) => [amount, cheque?.no, bankDate ?? cheque?.status]);
  expect(bank()).toEqual([
    [1076.26, undefined, "2026-07-15"],
    [10_000, "004512", "pending"],
    [5000, "004513", "pending"],
  ]);
  expect(Object.fromEntries(dues())).toEqual({ "Sri Traders": 9300, "Kesar Stores": 0 }); // 12,500 + 11,800 − 15,000

  books().setChequeStatus(bankBook(books())[1].key, "bounced", "2026-07-14");
  expect(Object.fromEntries(dues())).toEqual({ "Sri Traders": 19_300, "Kesar Stores": 0 });
  expect(Object.fromEntries(books().products.map(({ name, stock, unit }) => [name, `${stock} ${unit}`]))).toEqual({
    Soap: "50 pcs",
    Dal: "230 kg",
  });
});
