import { beforeEach, expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { Toaster } from "@/kit/Toaster";
import { useBiz } from "@/store/useBiz";
import { aProduct } from "@/test/builders";
import { draw } from "@/test/draw";
import { GodownManager } from "./GodownManager";
import { GodownPanel } from "./GodownPanel";

const sector5 = { id: "gd5", name: "Sector 5" };
const soap = aProduct({ id: "soap", name: "Soap", stock: 8, stockAt: { gd5: 3 }, pack: { unit: "box", size: 4 } });

beforeEach(() => {
  useBiz.setState({ godowns: [sector5], products: [soap] });
});

it("keeps names apart, and a godown as long as goods lie there", async () => {
  draw(
    <>
      <GodownManager open onClose={() => {}} />
      <Toaster />
    </>,
  );
  const typed = page.getByLabelText("New godown name");
  for (const name of [" MAIN ", "sector 5"]) {
    await typed.fill(name);
    await userEvent.keyboard("{Enter}");
    await expect.element(page.getByText(`${name.trim()} already exists`)).toBeVisible();
  }
  await typed.fill("Market Yard");
  await userEvent.keyboard("{Enter}");
  expect(useBiz.getState().godowns.map(({ name }) => name)).toEqual(["Sector 5", "Market Yard"]);

  await page.getByRole("button", { name: "Rename Market Yard" }).click();
  for (const name of ["SECTOR 5", "market yard"]) {
    await page.getByLabelText("Godown name", { exact: true }).fill(name);
    await userEvent.keyboard("{Enter}");
  }
  await expect.element(page.getByText("SECTOR 5 already exists")).toBeVisible();
  expect(useBiz.getState().godowns.map(({ name }) => name)).toEqual(["Sector 5", "market yard"]);

  await page.getByRole("combobox", { name: "Counter sells from" }).selectOptions("Sector 5");
  await expect.element(page.getByText("1 item in stock · counter sells from here")).toBeVisible();
  await page.getByRole("button", { name: "Delete Sector 5" }).click();
  await page.getByRole("button", { name: "Delete", exact: true }).click();
  await expect.element(page.getByText("Sector 5 still has stock. Move it to another godown first.")).toBeVisible();
  expect(useBiz.getState().godowns).toContain(sector5);
});

function Item() {
  return <GodownPanel p={useBiz((state) => state.products[0])} />;
}

it("moves goods between godowns, and says why when it cannot", async () => {
  draw(<Item />);
  const qty = page.getByLabelText("Quantity to move");
  const refusals = [];
  for (const typed of ["", "6"]) {
    await qty.fill(typed);
    await userEvent.keyboard("{Enter}");
    refusals.push(page.getByRole("alert").element().textContent);
  }
  expect(refusals).toEqual(["Type how many to move.", "Main has only 5 pcs."]);

  await qty.fill("5");
  await page.getByRole("button", { name: "Move" }).click();
  expect(useBiz.getState().products[0]).toMatchObject({ stock: 8, stockAt: { gd5: 8 } });
  await expect.element(page.getByText("2 box")).toBeVisible();
});
