import { useEffect, useState } from "react";
import { afterEach, expect, it, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { prepareZXingModule, writeBarcode } from "zxing-wasm/writer";
import writer from "zxing-wasm/writer/zxing_writer.wasm?url";
import { Modal } from "@/kit/Modal";
import { Toaster } from "@/kit/Toaster";
import type { InvoiceItem } from "@/store/records/sales";
import { platform } from "@/store/useBiz";
import { aProduct } from "@/test/builders";
import { draw } from "@/test/draw";
import { typeEvery } from "@/test/typeEvery";
import { LineItemsEditor, type LineItemsEditorProps } from "./LineItemsEditor";
import { blankInvoiceLine } from "./lines/lineEdits";

const products = [
  aProduct({ name: "Basmati Rice", price: 2150, gstRate: 5, stock: 84, stockAt: { g1: 4 } }),
  aProduct({ name: "Bath Soap", price: 25, gstRate: 18, scheme: { buy: 10, free: 1 }, barcode: "8901030865275" }),
];
const camera = platform.camera;
let lines: readonly InvoiceItem[] = [];
const close = vi.fn();

function Bill(props: Partial<LineItemsEditorProps>) {
  const [items, setItems] = useState<readonly InvoiceItem[]>([blankInvoiceLine()]);
  useEffect(() => {
    lines = items;
  }, [items]);
  return <LineItemsEditor items={items} products={products} taxType="cgst-sgst" onChange={setItems} {...props} />;
}

function show(props: Partial<LineItemsEditorProps> = {}) {
  draw(
    <Modal open onClose={close} title="Bill">
      <Bill {...props} />
      <Toaster />
    </Modal>,
  );
}
afterEach(() => {
  platform.camera = camera;
});

const figures = () => lines.map(({ name, qty, rate }) => [name, qty, rate]);
const field = () => document.activeElement as HTMLInputElement;

it("takes a whole bill from the keyboard: item, quantity, rate, next item", async () => {
  show();
  await page.getByLabelText("Item 1 name").click();
  await userEvent.keyboard("soap{Enter}");
  // The new text takes the place of the selected one.
  expect(field().selectionEnd).toBe(1);
  await userEvent.keyboard("20{Enter}{Enter}ric{Enter}3{Enter}2100.5{Enter}");
  expect(field().getAttribute("aria-label")).toBe("Item 3 name");
  expect(figures()).toEqual([
    ["Bath Soap", 20, 25],
    ["Basmati Rice", 3, 2100.5],
    ["", 1, 0],
    ["Bath Soap (free, 10+1)", 2, 0],
  ]);
});

it("takes a code scanned into a quantity or rate for the next item, and a typed figure for a figure", async () => {
  const keys = typeEvery(20);
  const tea = aProduct({ name: "Tea", price: 90, barcode: "1001" });
  show({ products: [...products, tea] });

  await page.getByLabelText("Item 1 name").click();
  await userEvent.keyboard("8901030865275{Enter}1001{Enter}{Enter}8901030865275{Enter}");
  expect(figures()).toEqual([
    ["Bath Soap", 2, 25],
    ["Tea", 1, 90],
  ]);
  await userEvent.keyboard("8901030865276{Enter}");
  await expect.element(page.getByText("No item has the code 8901030865276.")).toBeVisible();
  keys.pause = 80;
  await userEvent.keyboard("12{Enter}1001{Enter}");
  expect(figures().slice(0, 2)).toEqual([
    ["Bath Soap", 12, 1001],
    ["Tea", 1, 90],
  ]);
});

it("gives a code that a quick hand types again a line of its own, and counts one that is scanned again", async () => {
  const keys = typeEvery(100);
  show({ products: [aProduct({ name: "Bolt", price: 8, sku: "B1234" })] });
  await page.getByLabelText("Item 1 name").click();
  await keys.type("B1234{Enter}12{Enter}{Enter}B1234{Enter}5{Enter}{Enter}");
  await keys.scan("B1234");
  expect(figures()).toEqual([
    ["Bolt", 13, 8],
    ["Bolt", 5, 8],
    ["", 1, 0],
  ]);
});

it("selects a figure at the first press, but neither at the next one nor right after typing", async () => {
  const { scan } = typeEvery(100);
  show();
  await page.getByLabelText("Item 1 name").click();
  await userEvent.keyboard("soap{Enter}");
  const pressed = async () => {
    await page.getByLabelText("Qty", { exact: true }).click();
    return getSelection()?.toString();
  };
  expect([await pressed(), await pressed()]).toEqual(["1", ""]);
  await userEvent.keyboard("{Control>}a{/Control}4");
  expect(await pressed()).toBe("");
  await scan("8901030865275");
  expect([await pressed(), await pressed()]).toEqual(["5", ""]);
});

it("keeps a figure selected that is tapped twice in a row", async () => {
  show();
  await page.getByLabelText("Item 1 name").click();
  await userEvent.keyboard("soap{Enter}");
  const qty = page.getByLabelText("Qty", { exact: true });
  await qty.click();
  // The second tap of a finger. Unlike a mouse, that selects nothing by itself.
  qty.element().dispatchEvent(new MouseEvent("mousedown", { bubbles: true, detail: 2 }));
  expect(getSelection()?.toString()).toBe("1");
});

it("takes the next item that is scanned while the cursor stands in a batch, and leaves that as it was", async () => {
  typeEvery(20);
  const tablets = aProduct({ name: "Tablets", batchTrack: true, cost: 40, barcode: "8905556667771" });
  show({ products: [...products, tablets], rateOf: (product) => product.cost ?? 0 });
  const batch = page.getByRole("textbox", { name: "Batch no" });
  await page.getByLabelText("Item 1 name").click();
  await userEvent.keyboard("8905556667771{Enter}");
  await batch.fill("2611000099");
  await userEvent.keyboard("{Enter}8901030865275{Enter}");
  expect(field().dataset.field).toBe("qty");

  await page.getByLabelText("Item 1 name").click();
  await page.getByLabelText("Expiry").last().fill("2099-05");
  await userEvent.keyboard("8905556667771{Enter}");
  expect(lines).toMatchObject([
    { name: "Tablets", qty: 2, batch: "2611000099", exp: "2099-05" },
    { name: "Bath Soap", qty: 1 },
  ]);

  await page.getByRole("button", { name: "Change product" }).click();
  await userEvent.keyboard("8901030865275{Enter}");
  expect(lines.map(({ name }) => name)).toEqual(["Bath Soap", "Bath Soap"]);
  await page.getByRole("button", { name: "Change product" }).click();
  await userEvent.keyboard("8905556667771{Enter}");

  // The number of a batch may be a barcode itself.
  await batch.fill("");
  await userEvent.keyboard("2612000001{Enter}");
  expect(lines[0].batch).toBe("2612000001");
});

it("keeps Escape within the list of suggestions, and leaves Ctrl+Enter to the screen", async () => {
  show({ godown: "g1" });
  await page.getByLabelText("Item 1 name").click();
  await userEvent.keyboard("ba{ArrowDown}");
  await expect
    .element(page.getByRole("listbox").getByRole("option", { selected: true }))
    .toHaveTextContent("Bath Soap₹25· 0 left");
  await userEvent.keyboard("{Control>}{Enter}{/Control}{Escape}");
  expect(page.getByRole("listbox").elements()).toHaveLength(0);
  expect(close).not.toHaveBeenCalled();
  expect(figures()).toEqual([["ba", 1, 0]]);
  await userEvent.keyboard("{Escape}");
  expect(close).toHaveBeenCalled();
});

it("keeps the item that was chosen, though another one's whole name was typed", async () => {
  const [soap, gift] = ["Soap", "Soap Gift Box"].map((name) => aProduct({ name, price: name.length }));
  show({ products: [soap, gift] });
  await page.getByLabelText("Item 1 name").click();
  await userEvent.keyboard("soap{ArrowDown}{Enter}");
  expect(figures()).toEqual([["Soap Gift Box", 1, 13]]);
});

it("removes one line by a double click, and not also the one that moves up", async () => {
  draw(<Bill />);
  await page.getByLabelText("Item 1 name").click();
  await userEvent.keyboard("tea 1{Enter}{Enter}{Enter}tea 2{Enter}{Enter}{Enter}tea 3");
  await page.getByRole("button", { name: "Remove item 1" }).dblClick();
  expect(lines.map(({ name }) => name)).toEqual(["tea 2", "tea 3"]);
});

it("keeps the last line of a bill, whatever a scheme adds to it", async () => {
  show();
  await page.getByLabelText("Item 1 name").click();
  await userEvent.keyboard("soap{Enter}10");
  expect(lines).toHaveLength(2);
  await expect.element(page.getByRole("button", { name: "Remove item 1" })).toBeDisabled();
});

it("adds what the camera sees", async () => {
  prepareZXingModule({ overrides: { locateFile: () => writer } });
  const { image } = await writeBarcode("8901030865275", { format: "EAN13", scale: 3 });
  const code = await createImageBitmap(image!);
  const canvas = document.createElement("canvas");
  Object.assign(canvas, { width: 640, height: 360 });
  const stream = canvas.captureStream(10);
  const wall = setInterval(() => {
    const pen = canvas.getContext("2d")!;
    pen.fillStyle = "#fff";
    pen.fillRect(0, 0, 640, 360);
    pen.drawImage(code, 150, 100);
  }, 50);
  const stop = vi.fn(() => clearInterval(wall));
  const open = async () => ({
    ok: true as const,
    camera: { stream, hasTorch: false, setTorch: async () => false, stop },
  });
  platform.camera = { available: true, permission: async () => "granted", open };

  show();
  await page.getByRole("button", { name: "Scan barcode for item 1" }).click();
  await expect.poll(figures).toEqual([
    ["", 1, 0],
    ["Bath Soap", 1, 25],
  ]);
  await expect.poll(() => stop).toHaveBeenCalled();
});

it("keeps the metal and purity that a jeweller's line shows", async () => {
  show({ isJewellery: true });
  const purity = page.getByLabelText("Purity");
  // The details of the first line open by themselves, and move the button away.
  await expect.element(purity).toBeVisible();
  await page.getByRole("button", { name: "Add item" }).click();
  await expect.element(purity).toHaveValue("22K");
  expect(lines[1]).toMatchObject({ metal: "Gold", purity: "22K" });
  await page.getByLabelText("Metal").selectOptions("Silver");
  await expect.element(purity).toHaveValue("925");
  expect(lines[1]).toMatchObject({ metal: "Silver", purity: "925" });
});
