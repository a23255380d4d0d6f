import { readFile } from "node:fs/promises";
import { expect, test } from "./pages/app";
import { openFilledShop, storeOf } from "./pages/shop";

test("the owner saves a bill as a picture", async ({ page }) => {
  await openFilledShop(page);
  const newest = await (await storeOf(page)).evaluate((store) => store.getState().invoices[0].no);
  await page
    .getByRole("link", { name: /Invoices/ })
    .first()
    .click();
  await page.getByRole("button", { name: "Share as…" }).first().click();

  const saving = page.waitForEvent("download");
  await page.getByRole("button", { name: "Image (PNG)" }).click();
  const picture = await saving;
  const png = await readFile(await picture.path());
  const width = png.readUInt32BE(16);
  expect([picture.suggestedFilename(), width]).toEqual([`invoice-${newest}.png`, 560 * 2.5]);
});
