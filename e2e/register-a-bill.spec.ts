import { readFile } from "node:fs/promises";
import { addMonths, monthISO } from "../src/base/dates";
import { PUNE_BUYER, taxMonth } from "../src/test/taxMonth";
import { expect, test } from "./pages/app";
import { print } from "./pages/print";
import { openFilledShop } from "./pages/shop";
import { visit } from "./pages/tour";

test("a bill gets its e-invoice and e-way bill, and prints their numbers", async ({ page }) => {
  // The codes on the bills have four digits; the items got the other two since.
  const shop = taxMonth(addMonths(monthISO(), -1));
  const products = shop.products.map((item) => ({ ...item, hsn: `${item.hsn}10` }));
  await openFilledShop(page, { ...shop, products });
  await visit(page, { path: "/invoices" });
  const row = (no: string) => page.getByRole("listitem").filter({ hasText: no }).first();
  const dialog = page.getByRole("dialog", { name: /^E-way bill \/ e-invoice/ });
  const button = (name: string) => dialog.getByRole("button", { name });
  const download = async () => {
    const [file] = await Promise.all([page.waitForEvent("download"), button("Download JSON").click()]);
    return [file.suggestedFilename(), JSON.parse(await readFile(await file.path(), "utf8"))];
  };

  await test.step("a consumer's bill can have an e-way bill only", async () => {
    await row("INV-0002").getByRole("button", { name: "E-way / IRN" }).click();
    await dialog.getByLabel("Buyer pincode").fill("395002");
    await dialog.getByLabel("Buyer town").fill("Surat");
    await dialog.getByLabel("Vehicle no").fill("mh-12 ab 1234");
    expect(await download()).toMatchObject([
      "ewaybill-INV-0002.json",
      { billLists: [{ toGstin: "URP", toPincode: 395002, vehicleNo: "MH12AB1234", totInvValue: 118000 }] },
    ]);
    await dialog.getByRole("tab", { name: "E-invoice (IRN)" }).click();
    await expect(dialog).toContainText("E-invoice is only for B2B");
    await expect(button("Download JSON")).toBeDisabled();
    await page.keyboard.press("Escape");
  });

  await row("INV-0001").getByRole("button", { name: "E-way / IRN" }).click();
  await expect(dialog).toContainText("Buyer pincode is missing.");
  await expect(dialog.getByLabel("Buyer pincode")).toHaveAttribute("aria-invalid", "true");
  await dialog.getByLabel("Buyer pincode").fill("411002");
  await dialog.getByLabel("Buyer town").fill("Pune");
  await expect(dialog).toContainText("Ready for the portal");
  expect(await download()).toMatchObject([
    "einvoice-INV-0001.json",
    [{ BuyerDtls: { Gstin: PUNE_BUYER, Pin: 411002 }, ValDtls: { TotInvVal: 4630 } }],
  ]);

  const irn = "a1".repeat(32);
  await dialog.getByLabel("IRN", { exact: true }).fill(irn);
  await dialog.getByLabel("Ack no").fill("123456789");
  await button("Save to invoice").click();
  await expect(dialog.getByRole("alert")).toHaveText("Ack no is digits only.");
  await dialog.getByLabel("Ack no").fill("1234567890");
  await button("Save to invoice").click();
  await expect(page.getByText("Saved. It prints on the invoice now.")).toBeVisible();
  await page.keyboard.press("Escape");

  await test.step("later the e-way bill is added: the IRN stays, an emptied number goes", async () => {
    await row("INV-0001").getByRole("button", { name: "IRN ✓" }).click();
    await dialog.getByLabel("Ack no").fill("");
    await dialog.getByRole("tab", { name: "E-way bill" }).click();
    await dialog.getByLabel("E-way bill no").fill("3210 9876 5432");
    await button("Save to invoice").click();
    await button("Close").click();
    const paper = await print(row("INV-0001").getByRole("button", { name: "Print / PDF" }));
    expect(paper).toContain(irn);
    expect(paper).toContain("321098765432");
    expect(paper).not.toContain("1234567890");
  });
});
