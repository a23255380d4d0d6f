/*
 * Times the store's actions and sums in Node, without a browser, on a small and a large set of
 * bills. Each size gets a fresh store filled with a generated shop. The helpers share one counter,
 * so that repeated runs move on through the parties and invoices. Actions really change the store,
 * so later rows work on books that the earlier rows have added to.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { todayISO } from "@/base/dates";
import { createBiz } from "@/store/createBiz";
import { saleBalance } from "@/store/parties/dues";
import { inTurn } from "@/test/busyShop/shop";
import { createTestPlatform } from "@/test/testPlatform";
import { timeOf } from "./stopwatch";

/**
 * An action should take under 5 ms and about the same at both sizes, the dues of all parties under 50 ms. Nearly all of
 * an action on many bills is copying two lists, so the time of one copy is shown beside it.
 */
export async function measure({ busyShop, median }: Tools): Promise<Row[]> {
  const rows: Row[] = [];
  for (const bills of [2000, 50_000]) {
    const { getState, setState, books } = createBiz(createTestPlatform());
    const shop = busyShop({ bills });
    setState(shop);
    // Reads the contacts from the state at each call, so it sees what the actions before it
    // changed.
    const allDues = () => getState().contacts.reduce((sum, party) => sum + books.due(party), 0);
    let turn = 0;
    const nextParty = () => inTurn(shop.contacts, ++turn);
    const bill = () => {
      // The copy drops the sale of the invoice it was made from, so it goes in as a new bill.
      const invoice = { ...inTurn(shop.invoices, ++turn), saleId: undefined };
      getState().addInvoice(invoice, { mode: "credit", paidNow: 100 });
    };
    // A sale counts as unpaid when its balance is not zero. Parties are found by phone, and only
    // these receive payments below.
    const unpaid = new Set(shop.sales.filter(saleBalance).map((sale) => sale.custPhone));
    const debtors = shop.contacts.filter((party) => unpaid.has(party.phone));
    const receive = () =>
      getState().receivePartyPayment(inTurn(debtors, ++turn).id, { date: todayISO(), amount: 1500, mode: "upi" });
    // The bill is added before the clock starts: only the sum after it is timed.
    const duesAfterBill = () => {
      bill();
      return timeOf(allDues);
    };

    const size = `${bills.toLocaleString("en-IN")} bills`;
    const row = async (what: string, times: number, run: () => number) =>
      rows.push({ what: `${what}, ${size}`, value: await median(times, run), unit: "ms" });
    // Runs once, because only the first call meets books that nothing has asked yet.
    await row("dues of all parties after opening the books", 1, () => timeOf(allDues));
    await row("one copy of the list of sales", 101, () => timeOf(() => getState().sales.slice()));
    await row("addInvoice", 101, () => timeOf(bill));
    await row("receivePartyPayment", 101, () => timeOf(receive));
    await row("dues of all parties after a new bill", 21, duesAfterBill);
    await row("ledger of one party", 101, () => timeOf(() => books.ledger(nextParty())));
    await row("ledger of the biggest party", 21, () => timeOf(() => books.ledger(shop.contacts[0])));
  }
  return rows;
}
