import { useState } from "react";
import { expect, it, vi } from "vitest";
import { page } from "vitest/browser";
import { Toaster } from "@/kit/Toaster";
import { useBiz } from "@/store/useBiz";
import { aProduct, aSale } from "@/test/builders";
import { draw } from "@/test/draw";
import { typeEvery } from "@/test/typeEvery";
import { InventoryDialogs, type OpenDialog } from "./InventoryDialogs";

vi.mock("@/store/stock/findProducts", () => ({ lookupBarcode: async () => undefined, searchProducts: vi.fn() }));

function Editing({ id }: { id: string }) {
  const [open, setOpen] = useState<OpenDialog | null>({ kind: "edit", id });
  return <InventoryDialogs open={open} onOpen={setOpen} categories={[]} />;
}

it("says why the editor closes when another device deletes its item", async () => {
  const rice = aProduct({ name: "Rice" });
  useBiz.setState({ products: [rice] });
  draw(
    <>
      <Editing id={rice.id} />
      <Toaster />
    </>,
  );
  await expect.element(page.getByRole("dialog", { name: "Edit Rice" })).toBeVisible();
  useBiz.setState({ products: [] });
  await expect.element(page.getByText("This item was deleted on another device.")).toBeVisible();
  expect(page.getByRole("dialog").elements()).toEqual([]);
});

it("takes a scan as the barcode of an item that has none, and never as a part of its name", async () => {
  const [tea, salt] = [aProduct({ name: "Tea" }), aProduct({ name: "Salt", barcode: "8901030865275" })];
  useBiz.setState({ products: [tea, salt] });
  const { scan } = typeEvery(100);
  draw(<Editing id={tea.id} />);
  const barcode = page.getByLabelText("Barcode", { exact: true });
  const said = page.getByText("To change the barcode, scan into its field.");
  await page.getByLabelText("Item name").click();
  await scan("8901030865275");
  await expect.element(said).toBeVisible();
  await expect.element(barcode).toHaveValue("");
  await scan("8904109450013", "8905556667771");
  await expect.element(barcode).toHaveValue("8904109450013");
  await expect.element(page.getByLabelText("Item name")).toHaveValue("Tea");
  await barcode.click();
  await scan("8905556667771");
  await expect.element(barcode).toHaveValue("8905556667771");
  expect(useBiz.getState().products).toEqual([tea, salt]);
});

it("says below the GST of an item that the default holds for invoices alone", async () => {
  const rice = aProduct({ name: "Rice", hsn: "1006" });
  useBiz.setState({ products: [rice] });
  draw(<Editing id={rice.id} />);
  const line = page.getByText("18% on invoices, none at the counter.");
  await expect.element(line).toBeVisible();
  await page.getByRole("combobox", { name: "GST %" }).selectOptions("5%");
  await expect.element(line).not.toBeInTheDocument();
});

it("asks what is in a bag when an item on a bill is counted in kilograms from now on", async () => {
  const rice = aProduct({ id: "rice", name: "Rice", unit: "bag", stock: 2, price: 2000, cost: 1500, lowAt: 1 });
  useBiz.setState({
    products: [rice],
    sales: [aSale({ lines: [{ productId: "rice", name: "Rice", qty: 1, price: 2000 }] })],
  });
  draw(<Editing id={rice.id} />);
  await page.getByRole("combobox", { name: "Unit", exact: true }).selectOptions("Weight — Kilogram");
  const question = page.getByRole("textbox", { name: "1 bag = how many kilograms?" });
  await expect.element(question).not.toBeInTheDocument();
  await page.getByRole("textbox", { name: "Stock now" }).fill("100");
  await expect.element(page.getByRole("button", { name: "Save changes" })).toBeDisabled();
  await question.fill("50");
  await expect.element(page.getByText("You make ₹10 on every kilogram sold")).toBeVisible();
  await expect.element(page.getByText("Will be 50 KG")).toBeVisible();
  await page.getByRole("button", { name: "Save changes" }).click();
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  expect(useBiz.getState().products).toMatchObject([{ unit: "kg", stock: 100, recounts: [{ unit: "bag", by: 50 }] }]);
});
