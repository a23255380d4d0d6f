import { vouchersIn } from "../src/test/tallyVouchers";
import { PUNE_BUYER, PUNE_SELLER, taxMonth } from "../src/test/taxMonth";
import { expect, test } from "./pages/app";
import { savedBy } from "./pages/files";
import { amountOf, openMonthReport } from "./pages/reports";
import { openFilledShop } from "./pages/shop";

// The month is worked out by hand above `taxMonth`: 94,000 taxable, 16,764 of GST, 40 of charges.
test("at the month's end the profit, the GST block, GSTR-1 and Tally agree", async ({ page }) => {
  await openFilledShop(page, taxMonth("2025-07"));
  await openMonthReport(page, "2025-07");
  const block = page.getByRole("region", { name: "GST reports" });
  const lines = (name: string) => block.getByRole("list", { name }).getByRole("listitem");
  const saved = async (name: string, fileName: string) => {
    const file = await savedBy(block.getByRole("button", { name }));
    expect(file.name).toBe(fileName);
    return String(file.buffer);
  };

  await expect(amountOf(page, "Total revenue")).toHaveText("₹94,040");
  await expect(amountOf(page, "GST collected")).toHaveText("₹16,764");
  await expect(amountOf(page, "Net profit")).toHaveText("₹18,800");

  await expect(lines("B2B invoices (1)")).toHaveText([/INV-0001 · Sri & Sons\s*₹4,590$/]);
  await expect(lines("Rate-wise tax")).toHaveText([
    /^5% GST\s*taxable\s₹1,200 · tax\s₹60$/,
    /^18% GST\s*taxable\s₹92,800 · tax\s₹16,704$/,
  ]);
  await expect(lines("HSN summary")).toHaveText([/3401 @ 18% ×928\s*₹92,800$/, /0713 @ 5% ×12.5\s*₹1,200$/]);

  expect(JSON.parse(await saved("GSTR-1 JSON", `GSTR1_${PUNE_SELLER.gstin}_072025.json`))).toMatchObject({
    b2b: [{ ctin: PUNE_BUYER, inv: [{ val: 4630 }] }],
    b2cl: [{ pos: "24", inv: [{ val: 118000 }] }],
    b2cs: [{ txval: 200 }, { txval: 800, camt: 72 }],
    cdnr: [{ nt: [{ val: 1180 }] }],
    cdnur: [{ val: 11800 }],
    hsn: { hsn_b2b: [{ txval: 2000 }, { txval: 1000 }], hsn_b2c: [{ txval: 90800 }, { txval: 200 }] },
  });
  await expect(page.getByText("GSTR-1 JSON saved. Upload it at https://www.gst.gov.in")).toBeVisible();

  const days = "2025-07-01-to-2025-07-31";
  const vouchers = vouchersIn(await saved("Tally XML", `tally-${days}.xml`)).join("\n");
  const booked = (ledger: string) =>
    [...vouchers.matchAll(new RegExp(`, ${ledger} (-?[\\d.]+)`, "g"))].reduce(
      (sum, [, amount]) => sum + Number(amount),
      0,
    );
  expect([booked("Sales"), booked("[CSI]GST")]).toEqual([94000, 16764]);
  await expect(page.getByText("Tally XML saved: 4 sales, 3 credit notes, 0 purchases, 0 debit notes.")).toBeVisible();

  expect(await saved("GSTR-1 CSV", `gstr1-${days}.csv`)).toContain(`"Seller GSTIN: ${PUNE_SELLER.gstin}"`);
  expect(await saved("HSN CSV", `hsn-${days}.csv`)).toContain('"3401","928","92800.00","16704.00","18"');
  expect(await saved("Tally CSV", `tally-import-${days}.csv`)).toContain("Grand total: ₹1,10,764");
});
