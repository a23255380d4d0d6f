/*
 * Fills a busy shop with jewellery bills made up here, stores them, and then times the counter
 * from opening the list to saving a new sale. The bills must be in the store and flushed before
 * the first timing, or the list would lack them and a save could run beside the measurement. The
 * steps in the editor depend on the sale opened just before.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { addDays, todayISO } from "@/base/dates";
import { aJewellerySale, aRing } from "@/test/jewelleryBills";
import { openBusyShop } from "./stopwatch";

const BILLS = 5000;

/** The jewellery counter with 5,000 bills of three pieces. Aims: it opens in 200 ms, and a key answers in 50. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, store, time, rows } = await openBusyShop(tools, { bills: BILLS });
  const buyers = await store.evaluate((biz) => biz.getState().contacts.map(({ name }) => name));
  const bills = Array.from({ length: BILLS }, (_, at) => {
    // Twelve bills share a day, so bill 0 is of today and bill 4,999 lies 416 days back.
    const date = addDays(todayISO(), -Math.floor(at / 12));
    return aJewellerySale({
      id: `jsale_${at}`,
      invoiceNo: `JW-${BILLS - at}`,
      date,
      customer: buyers[at % buyers.length],
      lines: [1, 2, 3].map((piece) => aRing({ id: `jl_${piece}`, grossWt: piece * 4 + (at % 997) / 1000 })),
      payments: [{ id: `jpay_${at}`, date, amount: 50_000, mode: "UPI" }],
      status: "partial",
    });
  });
  await store.evaluate(async (biz, text) => {
    biz.setState({ jewellerySales: JSON.parse(text) as typeof bills });
    await biz.getState().flushSave();
  }, JSON.stringify(bills));

  const form = page.getByRole("dialog");
  const search = page.getByPlaceholder("Search customer or invoice…");
  const button = (name: string) => page.getByRole("button", { name }).first();

  // JW-5000 is the bill at index 0; another value of BILLS needs another number here.
  await time.page("opening the counter (aim: under 200)", "/jewellery", page.getByText("JW-5000"));
  await time.scrolling("the bills");
  await time.keys("slowest key in the search (aim: under 50)", "patil", search);
  await time.dialog("opening the editor", button("New sale"), button("Close without saving"));
  await time.keys("slowest key while choosing a party (aim: under 50)", "patil");
  await time.keys("slowest key in the phone", "9822012345", form.getByLabel("Phone"));
  await time.keys("slowest key in the weight", "12.345", form.getByLabel("Gross wt (g)"));
  await time.closing("saving, until the list shows", button("Save only"));
  return rows;
}
