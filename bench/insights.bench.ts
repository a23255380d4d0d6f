/*
 * Runs the assistant's look-ups, its snapshot and its two drafts directly in Node, with no page
 * involved. Each row is the median of five runs. The look-ups and the snapshot get a fresh copy of
 * the shop in each run, while the drafts work on the shop itself.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { todayISO } from "@/base/dates";
import { billDraft, purchaseDraft } from "@/home/insights/drafts/drafts";
import { runTool } from "@/home/insights/lookups/runTool";
import { aiSnapshot } from "@/home/insights/snapshot/aiSnapshot";
import { timeOf } from "./stopwatch";

/** The assistant's sums over 50,000 bills and three years of 200 staff; each is the first one after a new bill. */
export async function measure({ busyShop, median }: Tools): Promise<Row[]> {
  const shop = busyShop({ bills: 50_000, team: 200 });
  const rows: Row[] = [];
  const row = async (what: string, run: () => unknown) =>
    rows.push({ what, value: await median(5, () => timeOf(run)), unit: "ms" });

  // Copies the two lists but not the bills in them. Whatever was remembered under the identity of
  // the old lists is not found again, as after a new bill.
  const withNewBill = () => ({ ...shop, sales: shop.sales.slice(), invoices: shop.invoices.slice() });
  const allTime = { from: "2000-01-01", to: todayISO() };
  const lookUps = {
    daily_brief: {},
    collection_plan: {},
    reorder_plan: {},
    gst_status: {},
    unusual_activity: { days: "60" },
    party_ledger: { name: shop.contacts[0].name },
    supplier_ledger: { name: shop.suppliers[0].name },
    product: { name: shop.products[0].name },
    invoice: { number: "0" },
    sales_between: allTime,
    expenses_between: allTime,
    activity_log: { ...allTime, search: "sale" },
    staff_attendance: {},
    assets: {},
  };
  for (const [name, args] of Object.entries(lookUps))
    await row(`${name} (aim: under 300)`, () => {
      const answer = runTool(withNewBill(), { name, args });
      // A look-up that fails answers with an error as text; without this check its quick refusal
      // would be timed as a result.
      if (answer.startsWith('{"error"')) throw new Error(`${name}: ${answer}`);
    });
  await row("the snapshot (aim: under 500)", () => JSON.stringify(aiSnapshot(withNewBill())));

  // Gives one text of the form "name x 2;name x 2", with the first 30 products.
  const items = shop.products
    .slice(0, 30)
    .map(({ name }) => `${name} x 2`)
    .join(";");
  await row("a bill of 30 items", () => billDraft(shop, shop.contacts[0].name, items));
  await row("a purchase of 30 items", () => purchaseDraft(shop, shop.suppliers[0].name, items));
  return rows;
}
