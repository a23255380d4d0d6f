import type { Row, Tools } from "../scripts/bench.mjs";
import { createBiz } from "@/store/createBiz";
import { EMPTY_STATE, type BusinessDocument } from "@/store/records/document";
import type { InvoiceItem } from "@/store/records/sales";
import { aParty, anInvoice, anItem, aProduct, aSale } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";

const PARTIES = 3000;
const ITEMS = 5000;

const phoneOf = (party: number) => String(9_000_000_000 + party);
const linesFrom = (first: number): InvoiceItem[] =>
  Array.from({ length: 5 }, (_, line) => anItem({ productId: `p_${(first * 7 + line) % ITEMS}`, rate: 100, qty: 2 }));

/** A wholesaler's books after some years: every bill an invoice with its sale, every third one still unpaid. */
function aWholesaler(bills: number): BusinessDocument {
  const numbers = Array.from({ length: bills }, (_, bill) => bill);
  const buyer = (bill: number) => ({ name: `Party ${bill % PARTIES}`, phone: phoneOf(bill % PARTIES) });
  return {
    ...EMPTY_STATE,
    contacts: Array.from({ length: PARTIES }, (_, party) =>
      aParty({ id: `con_${party}`, name: `Party ${party}`, phone: phoneOf(party) }),
    ),
    products: Array.from({ length: ITEMS }, (_, item) => aProduct({ id: `p_${item}`, stock: 1000 })),
    sales: numbers.map((bill) =>
      aSale({
        id: `sale_${bill}`,
        invoiceId: `inv_${bill}`,
        customer: buyer(bill).name,
        custPhone: buyer(bill).phone,
        amount: 1180,
        mode: "credit",
        collected: bill % 3 > 0,
      }),
    ),
    invoices: numbers.map((bill) =>
      anInvoice({
        id: `inv_${bill}`,
        saleId: `sale_${bill}`,
        billTo: buyer(bill).name,
        billPhone: buyer(bill).phone,
        items: linesFrom(bill),
      }),
    ),
  };
}

/**
 * An action should take under 5 ms and about the same at both sizes, the dues of all parties under 50 ms. Nearly all of
 * an action on many bills is copying two lists, so the time of one copy is shown beside it.
 */
export async function measure({ median }: Tools): Promise<Row[]> {
  const rows: Row[] = [];
  for (const bills of [2000, 50_000]) {
    const { getState, setState, books } = createBiz(createTestPlatform());
    setState(aWholesaler(bills));
    const allDues = () => getState().contacts.reduce((sum, party) => sum + books.due(party), 0);
    let turn = 0;
    const bill = () => {
      const party = getState().contacts[++turn * 3];
      const invoice = anInvoice({ billTo: party.name, billPhone: party.phone, items: linesFrom(turn) });
      getState().addInvoice(invoice, { mode: "credit", paidNow: 100 });
    };
    const receive = () => {
      const payment = { date: "2026-07-18", amount: 1500, mode: "upi" };
      getState().receivePartyPayment(`con_${++turn * 3}`, payment);
    };
    const duesAfterBill = () => {
      bill();
      return time(allDues);
    };

    const size = `${bills.toLocaleString("en-IN")} bills`;
    const row = async (what: string, times: number, run: () => number) =>
      rows.push({ what: `${what}, ${size}`, value: await median(times, run), unit: "ms" });
    await row("dues of all parties after opening the books", 1, () => time(allDues));
    await row("one copy of the list of sales", 101, () => time(() => getState().sales.slice()));
    await row("addInvoice", 101, () => time(bill));
    await row("receivePartyPayment", 101, () => time(receive));
    await row("dues of all parties after a new bill", 21, duesAfterBill);
    await row("ledger of one party", 101, () => time(() => books.ledger(getState().contacts[++turn])));
  }
  return rows;
}

function time(run: () => unknown): number {
  const start = performance.now();
  run();
  return performance.now() - start;
}
