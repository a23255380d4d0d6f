import { useState } from "react";
import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { Toaster } from "@/kit/Toaster";
import { useBiz } from "@/store/useBiz";
import { aProduct } from "@/test/builders";
import { draw } from "@/test/draw";
import { InventoryDialogs, type OpenDialog } from "./InventoryDialogs";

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

it("says below the GST of an item that the default holds for invoices alone", async () => {
  const rice = aProduct({ name: "Rice", hsn: "1006" });
  useBiz.setState({ products: [rice] });
  draw(<Editing id={rice.id} />);
  const line = page.getByText("18% on invoices, none at the counter.");
  await expect.element(line).toBeVisible();
  await page.getByRole("combobox", { name: "GST %" }).selectOptions("5%");
  await expect.element(line).not.toBeInTheDocument();
});
