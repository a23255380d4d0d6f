import { EMPTY_STATE } from "../src/store/records/document";
import { aParty, aProduct } from "../src/test/builders";
import { expect, test } from "./pages/app";
import { openFilledShop, storeOf, unlock } from "./pages/shop";

test("the morning notice comes once, from eight o'clock on and when notices are on", async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 740 });
  const notices: string[] = [];
  await page.exposeFunction("noticed", (text: string) => notices.push(text));
  await page.addInitScript(`window.Notification = class {
    static permission = sessionStorage.permission ?? "default";
    static requestPermission = async () => (this.permission = sessionStorage.permission = "granted");
    constructor(title, { body }) { noticed(title + ": " + body); }
  }`);
  await page.clock.install({ time: "2026-07-17T07:00:00+05:30" });
  await openFilledShop(page, {
    ...EMPTY_STATE,
    business: { ...EMPTY_STATE.business, name: "Navrangi Traders", type: "Wholesale" },
    contacts: [aParty({ openingBalance: 12_500 })],
    products: [aProduct({ lowAt: 5 })],
  });
  const lookAt = async (time: string) => {
    await page.clock.setSystemTime(`${time}:00+05:30`);
    await page.clock.fastForward("01:00");
  };

  await lookAt("2026-07-17T08:00");
  await page.getByRole("button", { name: /notifications$/ }).click();
  await page.getByRole("button", { name: "Turn notices on" }).click();
  await expect(page.getByText("Notices are off")).toHaveCount(0);
  expect(notices).toEqual([]);
  await lookAt("2026-07-17T07:30");
  await lookAt("2026-07-17T08:05");
  const notice = "Your day at a glance: Collect ₹12,500 · Sri Traders · 1 items running low · Toor Dal 30 kg";
  await expect.poll(() => notices).toEqual([notice]);

  // Neither a later look nor opening the app again brings it back; the next morning's is the second.
  await lookAt("2026-07-17T09:00");
  await page.reload();
  await unlock(page);
  await lookAt("2026-07-17T10:00");
  await (await storeOf(page)).evaluate((biz) => biz.setState({ products: [] }));
  await lookAt("2026-07-18T08:00");
  await expect.poll(() => notices).toEqual([notice, "Your day at a glance: Collect ₹12,500 · Sri Traders"]);
});
