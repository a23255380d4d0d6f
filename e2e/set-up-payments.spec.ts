import { expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/app";
import { openShop, OWNER_PIN } from "./pages/shop";
import { visit } from "./pages/tour";

/** A picture of noise, which no format makes small. Runs in the page. */
function noise(side: number) {
  const canvas = Object.assign(document.createElement("canvas"), { width: side, height: side });
  const dots = Uint8ClampedArray.from({ length: side * side * 4 }, () => Math.random() * 256);
  canvas.getContext("2d")!.putImageData(new ImageData(dots, side), 0, 0);
  return canvas.toDataURL("image/jpeg");
}

test("an owner adds a bank, a branch, a UPI QR and a mailbox, and at last deletes the business", async ({ page }) => {
  const store = await openShop(page);
  const profile = () => store.evaluate((biz) => biz.getState().business);
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  const card = (name: string) => page.getByRole("region", { name });
  await visit(page, { path: "/settings/business" });

  await button("Add bank account").click();
  await expect(page.getByLabel("Bank name")).toBeFocused();
  await page.getByLabel("Bank name").fill("HDFC Bank");
  await page.getByLabel("Account number").fill("5010 0123");
  await button("Add account").click();
  await expect(page.getByRole("alert")).toHaveText("Please enter the IFSC code.");
  await page.getByLabel("IFSC code").fill("hdfc 0001234");
  await button("Add account").click();
  await expect(card("Bank accounts (1)")).toContainText("A/c: 50100123Default for bills");
  expect(await profile()).toMatchObject({ bankAccount: "50100123", bankIfsc: "HDFC0001234" });

  const staff = page.getByRole("navigation").first().getByRole("link", { name: "Staff" });
  await button("Individual (just me)").click();
  await expect(staff).toBeHidden();
  await button("Team").click();
  await expect(staff).toBeVisible();

  // The city is typed while the look-up is still on its way.
  const branches = card("Branches");
  await page.route("**/pincode/411037", async (route) => {
    await branches.getByLabel("City").fill("Market Yard");
    const json = [{ PostOffice: [{ District: "Pune", State: "Maharashtra" }] }];
    await route.fulfill({ json, headers: { "access-control-allow-origin": "*" } });
  });
  await button("+ Add branch").click();
  await branches.getByLabel("Branch name").fill(" Godown ");
  await branches.getByLabel("Pincode").fill("411037");
  await expect(branches.getByLabel("State")).toHaveValue("Maharashtra");
  await button("Add branch").click();
  await expect(branches.getByRole("listitem")).toHaveText("GodownMarket Yard, Maharashtra, 411037");

  const upi = card("UPI collection");
  const upload = (buffer: Buffer) =>
    upi.locator("[type=file]").setInputFiles({ name: "qr.jpg", mimeType: "image/jpeg", buffer });
  const bytesOf = (picture: string) => Buffer.from(picture.split(",")[1], "base64");
  await upi.getByLabel("UPI ID").fill(" navrangi@upi ");
  await expect(upi.getByRole("img", { name: "UPI QR" })).toBeVisible();
  await upload(Buffer.from("no picture"));
  await expect(upi.getByRole("alert")).toContainText("not a picture");
  const small = await page.evaluate(noise, 200);
  await upload(bytesOf(small));
  await expect(upi.getByAltText("UPI QR")).toHaveAttribute("src", small);
  await upload(bytesOf(await page.evaluate(noise, 1200)));
  await expect(upi.getByAltText("UPI QR")).toHaveJSProperty("naturalWidth", 1024);
  await button("Remove & auto-generate").click();

  const mail = card("Business email sending");
  await expect(mail.getByText("OFF", { exact: true })).toBeVisible();
  await mail.getByLabel("Your Gmail").fill(" navrangi@gmail.com");
  await mail.getByLabel("App password").fill("abcd efgh ijkl mnop");
  await expect(mail.getByText("LINKED")).toBeVisible();
  expect(await profile()).toMatchObject({ upiId: "navrangi@upi", qrImage: "", smtpPass: "abcdefghijklmnop" });
  await expectAccessible(page);

  const pin = page.getByLabel("Enter owner PIN to confirm");
  const confirm = async (text: string) => (await pin.fill(text), pin.press("Enter"));
  await button("Delete this business").click();
  await expect(page.getByRole("dialog")).toContainText("This is your only business");
  await confirm("4a82");
  await expect(page.getByRole("alert")).toHaveText("Enter your 4–12 digit owner PIN.");
  await confirm("111111");
  await expect(page.getByRole("alert")).toHaveText("Wrong PIN.");
  expect(await profile()).toMatchObject({ name: "Navrangi Traders" });
  await confirm(OWNER_PIN);
  await expect(upi).toBeHidden();
  expect(await store.evaluate((biz) => biz.getState().businesses)).toEqual([]);
});
