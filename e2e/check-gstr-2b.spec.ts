import { readFile } from "node:fs/promises";
import { strToU8, zipSync } from "fflate";
import { expectAccessible } from "./pages/accessible";
import { entryOf, undoEntry } from "./pages/activity";
import { expect, test } from "./pages/app";
import { openShop } from "./pages/shop";
import { visit } from "./pages/tour";

const [OURS, KESAR, TARA] = ["27AAAPN0000A1Z5", "27AABPR0000B1ZN", "29AABPT0000C1ZK"];

const invoice = (inum: string, val: number, igst: number) => ({ inum, dt: "10-04-2025", val, igst, itcavl: "Y" });
const b2b = [
  { ctin: KESAR, trdnm: "KESAR MILLS LLP", inv: [invoice("r/0042", 11_800, 1800), invoice("R-43", 2478, 378)] },
  { ctin: TARA, trdnm: "<b>Tara</b>", inv: [invoice("T-7", 590.59, 90.09)] },
];
const statement = (gstin: string) => strToU8(JSON.stringify({ data: { gstin, rtnprd: "042025", docdata: { b2b } } }));

test("the month's purchases are checked against GSTR-2B, and a bill that was entered twice is undone", async ({
  page,
}) => {
  const store = await openShop(page);
  await store.evaluate(
    (biz, [gstin, kesar]) => {
      const suppliers = [
        { id: "kesar", name: "Kesar Mills", gstin: kesar },
        { id: "tara", name: "Tara Oils" },
      ];
      biz.setState({ suppliers, business: { ...biz.getState().business, gstin } });
      const bills = [
        ["kesar", "R-42", 10_000],
        ["kesar", "R-43", 2000],
        ["tara", "T-7", 500.5],
        ["kesar", "R-42", 10_000],
      ] as const;
      for (const [supplierId, billNo, rate] of bills)
        biz.getState().addPurchaseBill({
          supplierId,
          billNo,
          date: "2025-04-10",
          total: Math.round(rate * 118) / 100,
          items: [{ name: "Soap", qty: 1, rate, gstRate: 18 }],
        });
    },
    [OURS, KESAR] as const,
  );
  async function openTab() {
    await visit(page, { path: "/purchases" });
    await page.getByRole("tab", { name: "GSTR-2B match" }).click();
  }
  const upload = (name: string, bytes: Uint8Array) =>
    page.getByLabel(/Upload 2B|Another file/).setInputFiles({ name, mimeType: "", buffer: Buffer.from(bytes) });
  const figures = page.locator(".stat");
  const rows = page.getByRole("article");

  await openTab();
  await upload("april.zip", zipSync({ "april.json": statement(OURS) }));
  // Without a GSTIN, Tara counts as of our state: twice ₹45.05, where the IGST is ₹90.09.
  await expect(figures).toHaveText([
    "ITC in 2B₹2,268.09April 2025",
    "ITC in books₹4,050.10Bills of the month",
    "At risk₹1,890.102 bills",
  ]);
  await expect(rows).toContainText([
    "Supplier filed ₹2,478 (tax ₹378); your bill says ₹2,360 (tax ₹360).",
    `<b>Tara</b>Bill T-7 · 10 Apr 2025 · ${TARA}₹590.59Not in your books`,
    "No supplier GSTIN",
    "Supplier not filed",
  ]);
  await expectAccessible(page);

  // An arrow key only looks at a supplier.
  const link = page.getByLabel(`Link GSTIN ${TARA} to a supplier`);
  await link.press("ArrowDown");
  await expect(link).toHaveValue("tara");
  await expect(page.getByRole("button", { name: "Link", exact: true })).toBeVisible();
  await link.press("ArrowUp");
  await link.dispatchEvent("pointerdown");
  await link.selectOption("Tara Oils");
  await expect(page.getByText("GSTIN saved on Tara Oils. Matching again.")).toBeVisible();
  await page.getByRole("button", { name: "Matched · 2" }).click();
  const [file] = await Promise.all([
    page.waitForEvent("download"),
    page.getByRole("button", { name: "CSV for CA" }).click(),
  ]);
  expect(file.suggestedFilename()).toBe("gstr2b-match-2025-04.csv");
  expect((await readFile(await file.path(), "utf8")).replaceAll('"', "").split("\n")).toEqual([
    `GSTR-2B match April 2025,${OURS}`,
    "Status,Supplier,Supplier GSTIN,2B doc no,2B date,2B value,2B tax,ITC available,Our bill no,Our date,Our total,Our tax",
    `Matched,KESAR MILLS LLP,${KESAR},r/0042,2025-04-10,11800,1800,Yes,R-42,2025-04-10,11800,1800`,
    `Amount differs,KESAR MILLS LLP,${KESAR},R-43,2025-04-10,2478,378,Yes,R-43,2025-04-10,2360,360`,
    `Matched,<b>Tara</b>,${TARA},T-7,2025-04-10,590.59,90.09,Yes,T-7,2025-04-10,590.59,90.09`,
    "Supplier not filed,Kesar Mills,,,,,,,R-42,2025-04-10,11800,1800",
  ]);

  await upload("april.json", strToU8("{}"));
  await expect(page.getByRole("alert").filter({ hasText: "This is not a GSTR-2B file." })).toBeVisible();
  await expect(figures).toHaveCount(0);

  await visit(page, { path: "/audit" });
  await undoEntry(page, "purchase.create");
  await expect(entryOf(page, "purchase.create")).toContainText("Undone · Asha Navrangi");
  await expectAccessible(page);

  await openTab();
  await upload("april.json", statement(KESAR));
  await expect(page.getByText(`This 2B is for GSTIN ${KESAR}, but this business is ${OURS}.`)).toBeVisible();
  await expect(figures.last()).toHaveText("At risk₹00 bills");
});
