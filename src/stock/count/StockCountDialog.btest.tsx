import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { aProduct } from "@/test/builders";
import { draw } from "@/test/draw";
import { typeEvery } from "@/test/typeEvery";
import { StockCountDialog } from "./StockCountDialog";

it("counts an item that is scanned while another one's count is typed, and leaves that count as it was", async () => {
  typeEvery(20);
  useBiz.setState({
    products: [
      aProduct({ name: "Soap", barcode: "8901030865275", stock: 5 }),
      aProduct({ name: "Tea", barcode: "8905556667771", stock: 1 }),
    ],
  });
  draw(<StockCountDialog onClose={() => {}} />);
  await page.getByLabelText("Barcode", { exact: true }).click();
  await userEvent.keyboard("8901030865275{Enter}");
  await page.getByLabelText("Counted Soap").fill("12");
  await userEvent.keyboard("8905556667771{Enter}8905556667771{Enter}");
  await expect.element(page.getByText("Last: Tea")).toBeVisible();
  await expect.element(page.getByLabelText("Counted Soap")).toHaveValue("12");
  await expect.element(page.getByLabelText("Counted Tea")).toHaveValue("2");
  await page.getByLabelText("Counted Tea").click();
  await userEvent.keyboard("4");
  await expect.element(page.getByLabelText("Counted Tea")).toHaveValue("4");
});

it("shows the item that was scanned last, however many are counted", async () => {
  const { scan } = typeEvery(20);
  const codes = Array.from({ length: 20 }, (_, place) => `T-${1000 + place}`);
  useBiz.setState({ products: codes.map((sku) => aProduct({ id: sku, name: sku, sku })) });
  draw(
    <>
      <style>{"[data-scrolls] { height: 20rem; overflow-y: auto; }"}</style>
      <StockCountDialog onClose={() => {}} />
    </>,
  );
  await scan(...codes);
  await expect.element(page.getByLabelText("Counted T-1019")).toBeInViewport({ ratio: 1 });
  await scan(codes[0]);
  await expect.element(page.getByLabelText("Counted T-1000")).toBeInViewport({ ratio: 1 });
});

it("says what went out since an item was counted, until it is counted anew", async () => {
  const rice = aProduct({ name: "Rice", unit: "kg", sku: "R-1", stock: 293 });
  useBiz.setState({ products: [rice] });
  draw(<StockCountDialog onClose={() => {}} />);
  await userEvent.keyboard("R-1{Enter}");
  await page.getByLabelText("Counted Rice").fill("293");
  const sale = { reason: "sale", time: "10:00", after: 0 };
  // The second one is told late by another device, and was gone from the shelf.
  const stockLog = [
    { ...sale, delta: -4.5, date: "2999-01-01" },
    { ...sale, delta: -2, date: "2020-01-01" },
  ];
  useBiz.setState({ products: [{ ...rice, stock: 286.5, stockLog }] });
  await page.getByRole("button", { name: "One less Rice" }).click();
  await expect.element(page.getByText("4.5 went out since you counted")).toBeVisible();
  await page.getByLabelText("Counted Rice").fill("287.5");
  await expect.element(page.getByText("Books 286.5 KG · +1", { exact: true })).toBeVisible();
});
