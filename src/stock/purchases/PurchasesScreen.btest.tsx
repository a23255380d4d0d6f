import { beforeEach, expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { todayISO } from "@/base/dates";
import { unsavedIn } from "@/kit/Unsaved";
import { handlerOf } from "@/navigation/useShortcut";
import { platform, useBiz } from "@/store/useBiz";
import { anItem, aProduct } from "@/test/builders";
import { draw } from "@/test/draw";
import { typeEvery } from "@/test/typeEvery";
import { PURCHASE_DRAFT } from "../shared/purchaseDraft";
import { PurchasesScreen } from "./PurchasesScreen";
import "@/kit/tokens.css";
import "@/kit/kit.css";

const initial = useBiz.getState();
const suppliers = [
  { id: "s1", name: "Kesar Mills", gstin: "27AABPR0000B1ZN", openingBalance: 5000 },
  { id: "s2", name: "Tara Oils", openingBalance: -300 },
];
beforeEach(() => useBiz.setState({ ...initial, suppliers, whenStored: async () => true }));

const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });
const field = (label: string) => page.getByLabelText(label, { exact: true });
const dialog = page.getByRole("dialog");

async function openKhata(name: RegExp) {
  await page.getByRole("tab", { name: "Suppliers" }).click();
  await button(name).click();
}

/** Keeps every booking waiting until the result is called. */
function slowDisk() {
  let reachDisk!: (isStored: boolean) => void;
  const stored = new Promise<boolean>((resolve) => (reachDisk = resolve));
  useBiz.setState({ whenStored: () => stored });
  return () => reachDisk(true);
}

it("takes over the assistant's draft, books it once, and keeps the mode and the godown for the next bill", async () => {
  useBiz.setState({ godowns: [{ id: "gd1", name: "Sector 5" }] });
  const items = [anItem({ name: "Toor Dal", qty: 4, rate: 1000, gstRate: 5 })];
  platform.session.set(PURCHASE_DRAFT, JSON.stringify({ supplier: "New Mills", newSupplier: true, items }));
  draw(<PurchasesScreen />);
  await field("Paid now (₹)").fill("5000");
  await expect.element(dialog).toHaveTextContent("More than the bill: ₹4,200 is recorded.");
  await field("Paid now (₹)").fill("200");
  await field("Paid by").selectOptions("BANK");
  await page.getByLabelText("Goods into").selectOptions("Sector 5");
  await expect.element(dialog).toHaveTextContent("Bill total ₹4,200 · to pay ₹4,000");
  // The line is folded, and no item of the shop.
  expect(dialog.getByText("moves no stock").elements()).toHaveLength(1);
  expect(platform.session.get(PURCHASE_DRAFT)).toBeNull();
  await userEvent.keyboard("{Escape}");
  await button("Keep typing").click();

  const reachDisk = slowDisk();
  await button("Save bill").click();
  handlerOf("form.save")!();
  expect(dialog.query()).not.toBeNull();
  reachDisk();
  await expect.element(page.getByText("1 bill · ₹9,000 to pay suppliers.")).toBeVisible();
  await expect.element(page.getByRole("article")).toHaveTextContent(/New Mills · no bill no\..*into Sector 5/);
  expect(useBiz.getState().suppliers).toHaveLength(3);

  await button("Purchase bill").click();
  await expect.element(field("Paid now (₹)")).toHaveValue("");
  await expect.element(field("Paid by")).toHaveValue("bank");
  await expect.element(page.getByLabelText("Goods into")).toHaveValue("gd1");
});

it("keeps the total of a typed bill when a rounded one of its supplier arrives from another device", async () => {
  const items = [anItem({ name: "Toor Dal", qty: 1, rate: 11_756.84, gstRate: 5 })];
  platform.session.set(PURCHASE_DRAFT, JSON.stringify({ supplierId: "s1", items }));
  draw(<PurchasesScreen />);
  await expect.element(dialog).toHaveTextContent("Bill total ₹12,344.68");
  const rounded = { id: "b1", supplierId: "s1", date: todayISO(), items, total: 12_345, roundOff: true };
  useBiz.setState({ purchaseBills: [rounded] });
  await expect.element(page.getByText(/^1 bill · /)).toBeInTheDocument();
  await expect.element(dialog).toHaveTextContent("Bill total ₹12,344.68");
});

it("leaves a typed amount in its supplier's khata alone, until it has been paid", async () => {
  draw(<PurchasesScreen />);
  await openKhata(/Kesar Mills.*To pay ₹5,000/);
  await field("Amount paid to supplier").fill("700");
  await userEvent.keyboard("{Escape}");
  await openKhata(/Tara Oils.*Settled/);
  await expect.element(field("Amount paid to supplier")).toHaveValue("");
  await userEvent.keyboard("{Escape}");
  await openKhata(/Kesar Mills/);
  await expect.element(field("Amount paid to supplier")).toHaveValue("700");

  const reachDisk = slowDisk();
  await button("Pay").click();
  handlerOf("form.save")!();
  await userEvent.keyboard("{Escape}");
  await openKhata(/Kesar Mills.*To pay ₹4,300/);
  await expect.element(field("Amount paid to supplier")).toHaveValue("");
  reachDisk();
});

it("pays by cheque with Enter in any field, and names the supplier whose payment waits", async () => {
  draw(<PurchasesScreen />);
  await openKhata(/Kesar Mills/);
  await field("Amount paid to supplier").fill("700");
  await field("Paid by").selectOptions("cheque");
  expect(unsavedIn()).toBe("Discard this payment to Kesar Mills?");
  await field("Cheque number").fill("004512");
  await userEvent.keyboard("{Enter}");
  await expect
    .poll(() => useBiz.getState().supplierPayments)
    .toMatchObject([{ amount: 700, cheque: { no: "004512" } }]);
  await expect.poll(() => unsavedIn()).toBeUndefined();
});

it("keeps a scanned item out of the amount that a supplier is paid", async () => {
  const { scan } = typeEvery(100);
  useBiz.setState({ products: [aProduct({ sku: "10001" })] });
  draw(<PurchasesScreen />);
  await openKhata(/Kesar Mills/);
  await field("Amount paid to supplier").fill("700");
  await scan("10001");
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => useBiz.getState().supplierPayments).toMatchObject([{ amount: 700 }]);
});

it("stores a GSTIN when it is whole, emptied or left", async () => {
  const stored = () => useBiz.getState().suppliers[0]!.gstin;
  draw(<PurchasesScreen />);
  await openKhata(/Kesar Mills/);
  await field("Supplier GSTIN").fill("29-aabpr 0000b1z");
  await expect.element(dialog).toHaveTextContent("1 more characters.");
  expect(stored()).toBe("27AABPR0000B1ZN");
  await userEvent.tab();
  expect(stored()).toBe("29AABPR0000B1Z");
  await field("Supplier GSTIN").fill("29AABPR0000B1Z00");
  await expect.element(dialog).toHaveTextContent("This GSTIN fails the check digit.");
  expect(stored()).toBe("29AABPR0000B1Z0");
  await field("Supplier GSTIN").clear();
  expect(stored()).toBeUndefined();
  await field("Supplier GSTIN").fill("07AABPR");
  await userEvent.keyboard("{Escape}");
  expect(stored()).toBe("07AABPR");
});

it("opens a long khata at its newest line, draws only what is in view, and warns of 194Q", async () => {
  const bill = { supplierId: "s1", date: todayISO(), items: [anItem({ qty: 1, rate: 3000, gstRate: 0 })], total: 3000 };
  useBiz.setState({ purchaseBills: Array.from({ length: 2000 }, (_, at) => ({ ...bill, id: `b${at}` })) });
  draw(<PurchasesScreen />);
  await openKhata(/Kesar Mills/);
  await expect.element(page.getByRole("cell", { name: "₹60,05,000" })).toBeInViewport();
  expect(page.getByRole("row").elements().length).toBeLessThan(40);
  await expect.element(dialog).toHaveTextContent("₹1,000 for the year, ₹0 deducted so far.");
});
