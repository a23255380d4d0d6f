import type { Page } from "@playwright/test";
import { buildXlsx } from "../src/documents/xlsx/buildXlsx";
import { expectAccessible } from "./pages/accessible";
import { undoEntry } from "./pages/activity";
import { expect, programRuns, test } from "./pages/app";
import { choose, confirmRow, csvOf, saved } from "./pages/import";
import { openFilledShop, openShop, storeOf, unlock } from "./pages/shop";
import { visit } from "./pages/tour";

/** Every stock and every due of the shop. */
const figuresOf = async (page: Page) =>
  (await storeOf(page)).evaluate((biz) => {
    const { products, contacts, suppliers, sales } = biz.getState();
    return {
      items: products.map(({ name, stock, price, cost }) => [name, stock, price, cost]),
      customers: contacts.map((party) => [party.name, biz.books.due(party)]),
      suppliers: suppliers.map((one) => [one.name, biz.books.supplierLedger(one).at(-1)?.balance]),
      bills: sales.length,
    };
  });

test("each list, exported and imported back, changes no due and no stock", async ({ page }) => {
  test.slow();
  await openFilledShop(page);
  const before = await figuresOf(page);
  await visit(page, { path: "/import" });

  for (const list of ["Items", "Customers", "Suppliers", "Pending bills"])
    for (const format of ["Excel", "CSV"] as const) {
      await page.getByRole("tab", { name: list }).click();
      const count = /\(([1-9]\d*)\)/.exec(
        await page.getByRole("heading", { name: `Export · ${list}` }).innerText(),
      )![1];
      const file = await saved(page, format);
      expect(file.name).toMatch(/^hatuvesk-(items|customers|suppliers|bills)-\d{4}-\d\d-\d\d\.(xlsx|csv)$/);
      const preview = await choose(page, file);

      if (list === "Pending bills") {
        await expect(preview).toContainText(`New0Already in${count}Errors0`);
        await expect(preview.getByRole("button", { name: "Import 0 rows" })).toBeDisabled();
        await page.getByRole("button", { name: "Change" }).click();
      } else {
        await expect(preview).toContainText(`New0Update${count}Errors0`);
        await preview.getByRole("button", { name: `Import ${count} rows` }).click();
        await expect(preview).toBeHidden();
      }
      expect(await figuresOf(page)).toEqual(before);
    }
});

test("the page shows one row and how it is read, leads to a wrong column, and asks what may count twice", async ({
  page,
}) => {
  await openShop(page);
  await visit(page, { path: "/import" });
  const workbook = buildXlsx([
    {
      name: "Dues",
      rows: [
        ["Party", "To receive", "To pay"],
        ["Sri", 500, ""],
      ],
    },
    {
      name: "Stock",
      rows: [
        ["Item", "Cl. Stock"],
        ["Lux", 100],
        ["Dove", 50],
        ["Grand Total :", 190],
      ],
    },
  ]);
  const preview = await choose(page, { name: "shop.xlsx", buffer: Buffer.from(await workbook.arrayBuffer()) });
  const isRight = page.getByRole("group", { name: "Is this right?" });
  await expect(page.getByText("Only the sheet “Stock” is read. Left out: “Dues”.")).toBeVisible();
  await expect(preview).toContainText("The file's own total is 190, but its rows come to 150.");
  await page.getByRole("tab", { name: "Customers" }).click();
  await expect(page.getByText("Only the sheet “Dues” is read. Left out: “Stock”.")).toBeVisible();
  await expect(isRight).toContainText("Sri owes you ₹500");

  await page.getByRole("button", { name: "Change" }).click();
  await page.getByRole("tab", { name: "Items" }).click();
  await choose(page, csvOf("prices.csv", "Item,MRP,Our price", "Lux,40,30"));
  const row = page.getByRole("table", { name: "Row 2 of the file" });
  await expect(row).toContainText("Our price30Sale price");
  await expect(page.getByLabel(/^Sale price/)).toBeHidden();
  await isRight.getByRole("button", { name: "No, a column is wrong" }).click();
  await page.getByLabel(/^Sale price/).selectOption("— not in file —");
  await page.getByLabel(/^Purchase price/).selectOption("C · Our price");
  await expect(row).toContainText("Our price30Purchase price");
  await expect(isRight).toContainText("Lux: purchase price ₹30, MRP ₹40");

  await page.getByRole("button", { name: "Change" }).click();
  await page.getByRole("tab", { name: "Customers" }).click();
  await choose(page, csvOf("dues.csv", "Party,Balance", "Pune Line,9540", "Sri,6500", "Kesar,3040"));
  const importing = preview.getByRole("button", { name: /^Import/ });
  await expect(importing).toBeDisabled();
  await expect(importing).toContainText("Import 3 rows");
  await expect(importing).toContainText("Still to answer: “Do these belong to the list?”, “Is this right?”");
  await preview.getByRole("radio", { name: "Leave out “Pune Line” ₹9,540" }).check();
  await isRight.getByRole("button", { name: "Sri owes you ₹6,500" }).click();
  await preview.getByRole("button", { name: "Import 2 rows" }).click();
  await expect(preview).toBeHidden();
  const owed = [
    ["Kesar", 3040],
    ["Sri", 6500],
  ];
  expect((await figuresOf(page)).customers).toEqual(owed);

  await page.getByRole("tab", { name: "Pending bills" }).click();
  await choose(page, csvOf("bills.csv", "Party,Bill no,Amount", "Sri,21,4000", ",22,2000"));
  await expect(preview).toContainText("Already owed in Khata: ₹6,500");
  await expect(preview.getByRole("button", { name: "Import 2 rows" })).toBeDisabled();
  await preview.getByRole("radio", { name: "That is for the same bills as these ₹6,000" }).check();
  await confirmRow(page);
  await preview.getByRole("button", { name: "Import 2 rows" }).click();
  await expect(preview).toBeHidden();
  expect(await figuresOf(page)).toMatchObject({ customers: owed, bills: 2 });
  await page.getByRole("button", { name: "Undo", exact: true }).click();
  await page.getByRole("button", { name: "Undo import" }).click();
  await expect.poll(() => figuresOf(page)).toMatchObject({ customers: owed, bills: 0 });
});

test("the undo of an import says that it keeps a supplier who has billed since", async ({ page }) => {
  const store = await openShop(page);
  await visit(page, { path: "/import" });
  await page.getByRole("tab", { name: "Suppliers" }).click();
  const preview = await choose(page, csvOf("suppliers.csv", "Name,Balance", "Tara Oils,900", "Kesar Mills,400"));
  await confirmRow(page);
  await preview.getByRole("button", { name: "Import 2 rows" }).dblclick();
  await expect(page.getByText("Imported 2 suppliers")).toBeVisible();
  await store.evaluate((biz) => {
    const { suppliers, addPurchaseBill } = biz.getState();
    addPurchaseBill({ supplierId: suppliers[0].id, date: "2026-07-18", total: 2360, items: [] });
  });

  await page.getByRole("button", { name: "Undo", exact: true }).click();
  await expect(page.getByRole("alertdialog")).toContainText("used since: 1 item, party or bill.");
  await page.getByRole("button", { name: "Undo import" }).click();
  expect((await figuresOf(page)).suppliers).toEqual([["Kesar Mills", 2760]]);
});

test("a stock summary and old bills come in, and are undone again", async ({ page }) => {
  const store = await openShop(page);
  await store.evaluate((biz) => {
    biz.setState({ products: [{ id: "dal", kind: "product", name: "Toor Dal", price: 120, cost: 90, stock: 4 }] });
  });
  const before = await figuresOf(page);
  await visit(page, { path: "/inventory" });
  await page.getByRole("link", { name: "Import" }).click();

  const dataTransfer = await page.evaluateHandle(() => {
    const dragged = new DataTransfer();
    dragged.items.add(new File(["PK, and nothing more"], "stock.xlsx"));
    return dragged;
  });
  await page.getByText("Drop your file here").dispatchEvent("dragover", { dataTransfer });
  await page.getByText("Let go to upload").dispatchEvent("drop", { dataTransfer });
  await expect(page.getByRole("alert")).toHaveText("This file is damaged.");
  const preview = await choose(
    page,
    csvOf(
      "stock.csv",
      "Stock Summary",
      "Particulars,Closing Balance",
      ",Quantity,Rate,Value",
      "Toor Dal,25 Kgs,95.50,2387.50",
      "<b>Salt</b>,10 Pkt,18,180",
      "Oil,1,(-)5,",
      "Grand Total,,,2567.50",
    ),
  );
  await expect(page.getByText("Detected: Tally")).toBeVisible();
  await expect(preview).toContainText("New1Update1Errors1");
  await expect(preview.getByText("Row 6: Negative price (not imported)")).toBeVisible();
  await preview.getByRole("button", { name: /Toor Dal/ }).click();
  await expect(preview).toContainText("Unit— → kgPurchase price₹90 → ₹95.50Stock qty4 → 25");
  await expectAccessible(page);

  await preview.getByRole("tab", { name: "Skip existing" }).click();
  await expect(preview.getByRole("button", { name: "Import 1 row" })).toBeVisible();
  await preview.getByRole("tab", { name: "Update existing" }).click();
  await page.getByLabel("Heading row").selectOption("Row 1: Stock Summary");
  await expect(page.getByRole("table")).not.toContainText("95.50Purchase price");
  await page.getByLabel("Heading row").selectOption("Row 3: Quantity | Rate | Value");
  await expect(page.getByRole("table")).toContainText("95.50Purchase price");
  const importing = preview.getByRole("button", { name: "Import 2 rows" });
  await expect(preview.getByRole("radio", { name: "The stock in the app is right" })).not.toBeChecked();
  await expect(importing).toBeDisabled();
  await preview.getByRole("radio", { name: "The stock in the file is right" }).check();
  await page.getByRole("button", { name: "Toor Dal: purchase price ₹95.50, stock 25 kg" }).click();
  await importing.click();
  await expect(page.getByText("Imported 2 items")).toBeVisible();

  await page.reload();
  await programRuns(page);
  await unlock(page);
  await visit(page, { path: "/crm" });
  await page.getByRole("link", { name: "Import them" }).click();
  await choose(
    page,
    csvOf("bills.csv", "Party,Bill no,Date,Bill amount,Received", "Sri Traders,17,5/4/26,8400.50,400"),
  );
  await page.getByRole("tab", { name: "Pending bills" }).click();
  await expect(preview).toContainText("1 new customer will be added to Khata.");
  await page.getByRole("button", { name: "Sri Traders owes you ₹8,000.50 for a bill of 5 Apr 2026" }).click();
  await preview.getByRole("button", { name: "Import 1 row" }).click();
  await expect(page.getByText("Imported 1 pending bills")).toBeVisible();
  expect(await figuresOf(page)).toEqual({
    items: [
      ["Toor Dal", 25, 120, 95.5],
      ["<b>Salt</b>", 10, 18, 18],
    ],
    customers: [["Sri Traders", 8000.5]],
    suppliers: [],
    bills: 1,
  });

  await page.getByRole("button", { name: "Undo", exact: true }).click();
  await page.getByRole("button", { name: "Undo import" }).click();
  await expect(page.getByText("Last import:")).toBeHidden();
  await expect(page.getByText("Entry undone")).toBeVisible();
  await expect(page.getByText("Entry undone")).toBeHidden({ timeout: 15_000 });
  await visit(page, { path: "/audit" });
  await undoEntry(page, "Imported 2 items");
  expect(await figuresOf(page)).toEqual(before);
});
