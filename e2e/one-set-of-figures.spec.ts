import type { Page } from "@playwright/test";
import { exportFile, importFile } from "./pages/backup";
import { bounceCheque, pickStatement, saveMatch } from "./pages/bank";
import { expect, restore, test } from "./pages/cloud";
import { importList } from "./pages/import";
import { closeKhata, openKhata, receive } from "./pages/khata";
import { billOrder, bookOrder } from "./pages/orders";
import { enterPurchase, openSupplierKhata, payByCheque, returnToSupplier } from "./pages/purchases";
import { makeInvoice, returnFromInvoice, returnFromSale, sellAtCounter } from "./pages/selling";
import { addExpense, buyVehicle } from "./pages/spending";
import { hireByTheDay, openTab } from "./pages/staff";
import { visit } from "./pages/tour";
import { expectFiles } from "./quarter/files";
import { GSTIN, SPENT, VAN, WAGE } from "./quarter/figures";
import { expectLookUps } from "./quarter/lookUps";
import { expectScreens } from "./quarter/screens";

const [RICE, RICE_CODE] = ["Basmati Rice", "4006381333931"];
const [POWDER, POWDER_CODE] = ["Washing Powder", "8901030865275"];

// A trace of three devices slows so long a story down. A picture of each shows where it stopped.
test.use({ trace: "off", screenshot: "only-on-failure" });

// Every figure that follows from this story is worked out in quarter/figures.ts.
test("a wholesaler's quarter gives one set of figures, on his PC, on his laptop and from a backup", async ({
  cloud,
}, info) => {
  test.slow();
  const setDay = (day: string, time = "11:00") => cloud.setClocks(`2025-${day}T${time}:00+05:30`);
  await setDay("04-01");
  const { page } = await cloud.openShop();
  await keepStill(page);
  const laptop = await cloud.newDevice({ reducedMotion: "reduce" });

  await test.step("1 April: the old books come in, and the laptop joins", async () => {
    await bringOldBooks(page);
    await visit(page, { path: "/settings/data" });
    await page.getByRole("button", { name: "Back up now" }).click();
    await expect(page.getByText("Backed up.")).toBeVisible();
    await cloud.logIn(laptop);
    await restore(laptop);
    await expect(laptop.getByRole("navigation").first()).toBeVisible();
  });

  await test.step("April: goods, the rent, a van, and an order that is billed in part", async () => {
    await setDay("04-03");
    const lines = [
      { item: RICE, qty: 20, rate: 1850 },
      { item: POWDER, qty: 307, rate: 82.45 },
    ];
    await enterPurchase(page, {
      supplier: "Kesar Mills",
      billNo: "K-101",
      lines,
      paid: { amount: 30_000, by: "CASH" },
    });
    await setDay("04-10");
    await addExpense(page, "Rent", SPENT.rent);
    await buyVehicle(page, { name: "Van", price: VAN.price, supplier: "Deccan Motors", billNo: "DM-77" });
    await setDay("04-28");
    const order = await bookOrder(page, "Rangoli General Store", [[RICE, 10], [POWDER, 50]]); // prettier-ignore
    await setDay("04-30", "23:50");
    await billOrder(page, order, 6);
  });

  await test.step("May: the counter, a bill to Gujarat, and a cheque that bounces", async () => {
    await setDay("05-01", "00:10");
    await sellAtCounter(page, [RICE_CODE, POWDER_CODE, POWDER_CODE, POWDER_CODE]);
    await setDay("05-12");
    const lines = [
      { item: RICE, qty: 25 },
      { item: POWDER, qty: 120, discount: 500 },
    ];
    await makeInvoice(page, { party: "Surat Provisions", lines, pay: { now: 20_000, by: "UPI" } });
    await setDay("05-15");
    await collect(page, "Rangoli General Store", { amount: "25000", mode: "CHEQUE", chequeNo: "004512" });
    await setDay("05-19");
    await bounceCheque(page, "004512");
  });

  await test.step("May: the mill gets two bags back, and a cheque that the bank pays", async () => {
    await setDay("05-20");
    await visit(page, { path: "/purchases" });
    await returnToSupplier(page, "K-101", RICE, 2);
    const khata = await openSupplierKhata(page, "Kesar Mills");
    await payByCheque(khata, { amount: 40_000, no: "007001" });
    await expect(khata.getByLabel("Amount paid to supplier")).toHaveValue("");
    await closeKhata(page);
    await setDay("05-23");
    await pickStatement(page, [["CLG 007001 KESAR", "40,000.00", ""]]);
    await saveMatch(page);
  });

  await test.step("May: a loader works the last three days", async () => {
    await setDay("05-29");
    await hireLoader(page);
    await setDay("05-31", "19:00");
    await payLoader(page);
    await addExpense(page, "Salaries", WAGE.earned);
  });

  await test.step("June: goods come back, money comes in, and Meena buys twice", async () => {
    await setDay("06-02");
    await returnFromInvoice(page, "INV-0002", POWDER, 20);
    await setDay("06-10");
    await collect(page, "Rangoli General Store", { amount: "15000", mode: "UPI" });
    await setDay("06-23");
    await sellAtCounter(page, [RICE_CODE, RICE_CODE], "Meena Kirana");
    await setDay("06-24");
    const lines = [
      { item: RICE, qty: 10 },
      { item: POWDER, qty: 30 },
    ];
    await makeInvoice(page, { party: "Meena Kirana", lines, pay: "Paid · UPI" });
    await setDay("06-25");
    await returnFromSale(page, "₹4,300", RICE, 1);
    await setDay("06-27");
    await collect(page, "Surat Provisions", { amount: "30000", mode: "CHEQUE", chequeNo: "118822" });
    await setDay("06-30", "18:00");
    await addExpense(page, "Stock", SPENT.looseGoods);
    await addExpense(page, "Transport", SPENT.fuel);
  });

  // The screens come first: the home page waits for the last entry, the fuel, and a file would not.
  async function expectTheQuarter(device: Page) {
    await expectScreens(device);
    await expectFiles(device);
    await expectLookUps(device, cloud.servers.website.bot);
  }
  await test.step("the PC has the figures", () => expectTheQuarter(page));
  await test.step("the laptop has them by sync", () => expectTheQuarter(laptop));
  await test.step("the accountant has them from a backup", async () => {
    const backup = info.outputPath("backup.json");
    await visit(page, { path: "/settings/data" });
    await exportFile(page, backup);
    const { page: office } = await cloud.openShop("Office", { name: "Charu Apte", email: "charu@apte.example" });
    await keepStill(office);
    await visit(office, { path: "/settings/data" });
    await importFile(office, backup);
    await expectTheQuarter(office);
  });
});

/** Some hundred dialogs and pages need not slide in, nor figures count up. */
const keepStill = (page: Page) => page.emulateMedia({ reducedMotion: "reduce" });

async function bringOldBooks(page: Page) {
  await visit(page, { path: "/settings/business" });
  await page.getByLabel("GSTIN", { exact: true }).fill(GSTIN.own);
  await page.keyboard.press("Tab");
  await importList(page, "Items", [
    "Item name,Barcode,Unit,HSN,GST %,Purchase price,Sale price,Opening stock,Min stock",
    `${RICE},${RICE_CODE},bag,1006,5,1800,2150,40,15`,
    `${POWDER},${POWDER_CODE},pcs,3402,18,80,99.99,200,50`,
  ]);
  await importList(page, "Customers", [
    "Party name,Mobile,GSTIN,Balance",
    `Rangoli General Store,9800000147,${GSTIN.rangoli},12500`,
    `Surat Provisions,9800000258,${GSTIN.surat},0`,
  ]);
  await importList(page, "Suppliers", [
    "Supplier name,GSTIN,Balance",
    `Kesar Mills,${GSTIN.kesar},20000`,
    `Deccan Motors,${GSTIN.deccan},0`,
  ]);
  await importList(page, "Pending bills", [
    "Party name,Mobile,Bill no,Bill date,Pending amount",
    "Meena Kirana,9800000369,1042,28-03-2025,8400",
  ]);
  const khata = await openKhata(page, "Rangoli General Store");
  await khata.getByText("Rates, discount, credit limit").click();
  await khata.getByLabel("Extra discount percent on every item").fill("2");
  await closeKhata(page);
}

async function collect(page: Page, party: string, receipt: Parameters<typeof receive>[1]) {
  await openKhata(page, party);
  await receive(page, receipt);
  await closeKhata(page);
}

const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).last();

async function hireLoader(page: Page) {
  await visit(page, { path: "/staff" });
  await hireByTheDay(page, "Bablu Kumar", 700);
  await openTab(page, "Advances");
  await button(page, "Give advance").click();
  await page.getByRole("textbox", { name: "Amount" }).fill(String(WAGE.advance));
  await button(page, "Give advance").click();
  await expect(page.getByRole("dialog")).toBeHidden();
}

async function payLoader(page: Page) {
  await visit(page, { path: "/attendance" });
  for (const mark of ["Half day", "Present", "Present"]) {
    await button(page, `Bablu Kumar: ${mark}`).press("Enter");
    await button(page, "Previous").press("Enter");
  }
  await openTab(page, "Payroll");
  await page.getByRole("button", { name: /^Pay ₹/ }).click();
  await page.getByRole("button", { name: /^Mark paid/ }).click();
  await expect(page.getByRole("dialog")).toBeHidden();
}
