import { expect, it } from "vitest";
import { testShop } from "@/compliance/import/testShop";
import { bankBook, isUnbanked } from "@/money/bank/bankBook";
import { matchStatement } from "@/money/bank/matchStatement";
import { parseStatement } from "@/money/bank/parseStatement";
import { reconciler } from "@/money/bank/reconciling";
import { DAL, PUNE_BUYER, PUNE_SELLER, SOAP } from "./taxMonth";

/**
 * July to September 2026 at Navrangi Traders in Pune, who come from Tally. Every figure is worked out by hand: never
 * mend one by copying what the program says.
 *
 *   1 July   from Tally    100 soaps at 80, 250.5 kg of dal at 40
 *                          Sri Traders owe 12,500; Kesar Stores have paid 3,000 in advance, which the khata does not take
 *   6 July   INV-0001      Sri Traders, 50 soaps at 200: 10,000 + twice 900                           11,800.00
 *   8 July   INV-0002      Kesar Stores, 20.5 kg of dal at 50: 1,025 + twice 25.63                     1,076.26
 *  15 July   by UPI        Kesar Stores pay it all
 */
function quarter() {
  const shop = testShop({ business: PUNE_SELLER });
  const { getState: books } = shop.biz;
  shop.bringIn("items", "Particulars,Quantity,Rate,Value\nSoap,100 Nos,80,8000\nDal,250.5 Kgs,40,10020");
  shop.bringIn("parties", 'Particulars,Closing Balance\nSri Traders,"12,500.00 Dr"\nKesar Stores,"3,000.00 Cr"');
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
  books().receivePartyPayment(party("Kesar Stores").id, { date: "2026-07-15", amount: 1076.26, mode: "upi" });

  /** Saves the matches that the page would offer. */
  function matchBank(statement: string) {
    const book = bankBook(books());
    const { rows } = parseStatement(statement);
    const { banked } = reconciler(rows, book.filter(isUnbanked))(matchStatement(rows, book));
    books().markBanked(banked);
  }
  return { books, dues: shop.dues, matchBank };
}

const STATEMENT = `Date,Narration,Chq./Ref.No.,Value Dt,Withdrawal Amt.,Deposit Amt.,Closing Balance
15/07/26,UPI-KESAR STORES,0000412345678901,15/07/26,,1076.26,51076.26`;

it("khata, stock and bank book agree with the sums after the statement was matched", () => {
  const { books, dues, matchBank } = quarter();
  matchBank(STATEMENT);
  expect(Object.fromEntries(dues())).toEqual({ "Sri Traders": 24_300, "Kesar Stores": 0 });
  expect(Object.fromEntries(books().products.map(({ name, stock, unit }) => [name, `${stock} ${unit}`]))).toEqual({
    Soap: "50 pcs",
    Dal: "230 kg",
  });
  expect(bankBook(books()).map(({ party, amount, bankDate }) => [party, amount, bankDate])).toEqual([
    ["Kesar Stores", 1076.26, "2026-07-15"],
  ]);
});
