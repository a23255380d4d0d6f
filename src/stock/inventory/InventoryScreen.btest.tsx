/*
 * Draws the inventory screen in a browser over goods put straight into the shared store, and
 * checks what lists, tabs and stock figures do after clicks, typing and scans. Because the store
 * outlives a single drawing, each test sets its own products before it draws. Digits come in two
 * ways, typed by hand or scanned, and the screen has to answer them differently. Results are read
 * from the page, or from the store where the booked stock counts.
 */
import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { aProduct } from "@/test/builders";
import { draw } from "@/test/draw";
import { typeEvery } from "@/test/typeEvery";
import { InventoryScreen } from "./InventoryScreen";

it("goes back to all items with the last category, for good", async () => {
  const [rice, soap] = [aProduct({ name: "Rice", category: "Grain" }), aProduct({ name: "Soap" })];
  useBiz.setState({ products: [rice, soap] });
  draw(
    <MemoryRouter>
      <InventoryScreen />
    </MemoryRouter>,
  );
  const grain = page.getByRole("button", { name: "Grain", exact: true });
  await grain.click();
  await expect.element(page.getByText("Soap")).not.toBeInTheDocument();
  // Without Rice no category is left, so the hook sets the chosen "Grain" back to "all". Otherwise
  // the list would stay empty, with no chip to leave it by.
  useBiz.setState({ products: [soap] });
  await expect.element(page.getByText("Soap")).toBeVisible();
  // The chip for Grain returns, but unpressed: the reset changed the stored choice itself, not
  // just what was shown for the moment.
  useBiz.setState({ products: [rice, soap] });
  await expect.element(grain).toHaveAttribute("aria-pressed", "false");
});

it("finds the next item that is scanned after a delivery, and keeps codes out of the quantities", async () => {
  const { type, scan } = typeEvery(100);
  useBiz.setState({
    products: [
      aProduct({ name: "Cup", barcode: "1000", stock: 0 }),
      aProduct({ name: "Plate", sku: "1003", barcode: "8901000865275", stock: 0 }),
    ],
    godowns: [{ id: "yard", name: "Yard" }],
  });
  draw(
    <MemoryRouter>
      <InventoryScreen />
    </MemoryRouter>,
  );
  // The code 1000 also lies inside Plate's barcode 8901000865275, so a search for the bare digits
  // would list both. The screen searches for Cup's name and codes instead, and Plate has to go.
  await scan("1000");
  await expect.element(page.getByText("Plate")).not.toBeInTheDocument();
  await page.getByRole("button", { name: "Adjust stock for Cup" }).click();
  await type("12{Enter}");
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();

  // The Enter that ends this scan must not press Cup's adjust button again, which was used last.
  await scan("1003");
  await page.getByRole("button", { name: "Adjust stock for Plate" }).click();
  await type("1000");
  // This scan arrives while the quantity is being typed. Its digits may not join the 1000, which
  // the stock of 1000 at the end proves.
  await scan("1003");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();

  await page.getByText("Plate").click();
  await page.getByLabelText("Quantity to move").click();
  await type("2");
  await scan("1003");
  await userEvent.keyboard("{Enter}");
  // Moving 2 to the yard leaves the total at 1000, since stock counts all places and stockAt just
  // the part in a godown.
  await expect
    .poll(() => useBiz.getState().products)
    .toMatchObject([{ stock: 12 }, { stock: 1000, stockAt: { yard: 2 } }]);
});

it("shows the item that is scanned, also where the list is narrowed to others", async () => {
  const { type, scan } = typeEvery(100);
  useBiz.setState({
    products: [
      aProduct({ name: "Cup", barcode: "8901000865275", category: "Kitchen", stock: 5 }),
      aProduct({ name: "Mug", barcode: "8901000865275", category: "Kitchen", stock: 30 }),
      aProduct({ name: "Soap", sku: "S-10", category: "Bath", stock: 0, stockAt: { yard: 2 } }),
    ],
    godowns: [{ id: "yard", name: "Yard" }],
  });
  draw(
    <MemoryRouter>
      <InventoryScreen />
    </MemoryRouter>,
  );
  const tab = (name: string) => page.getByRole("tab", { name, selected: true });
  // Yard, Bath and Out together leave just Soap: its total is 0, yet 2 stand in the yard. Its own
  // scan therefore keeps the tab.
  for (const name of ["Yard", "Bath"]) await page.getByRole("button", { name, exact: true }).click();
  await page.getByRole("tab", { name: "Out" }).click();
  await scan("S-10");
  await expect.element(page.getByText("Soap")).toBeVisible();
  await expect.element(tab("Out")).toBeVisible();
  // Cup and Mug are in neither Bath nor Out, so the scan opens up tab and category. Both share the
  // barcode, so both show, though the yard has none of them.
  await scan("8901000865275");
  await expect.element(page.getByText("Cup")).toBeVisible();
  await expect.element(page.getByText("in Yard · 5 pcs total")).toBeVisible();
  await expect.element(page.getByText("Mug")).toBeVisible();
  await expect.element(tab("All")).toBeVisible();
  // The chosen tab was only covered by the last scan, so it comes back with a scan that it can
  // show itself.
  await scan("S-10");
  await expect.element(tab("Out")).toBeVisible();

  await page.getByRole("tab", { name: "Out" }).click();
  await page.getByPlaceholder("Search name").fill("");
  // The same code at a hand's pace just searches in the Out tab and finds nothing; the scan after
  // it brings Cup up.
  await type("8901000865275{Enter}");
  await expect.element(page.getByText("Nothing matches")).toBeVisible();
  await scan("8901000865275");
  await expect.element(page.getByText("Cup")).toBeVisible();
});

it("keeps to the archived item whose barcode a new one has taken over", async () => {
  const { scan } = typeEvery(100);
  const soap = { name: "Soap", barcode: "8901000865275" };
  useBiz.setState({ products: [aProduct({ ...soap, stock: 240 }), aProduct({ ...soap, status: "archived" })] });
  draw(
    <MemoryRouter>
      <InventoryScreen />
    </MemoryRouter>,
  );
  await page.getByRole("tab", { name: "Archived" }).click();
  // Both items carry this code. As the archived one is already listed on the chosen tab, the scan
  // must not switch to the active one.
  await scan("8901000865275");
  await expect.element(page.getByText("Soap")).toBeVisible();
  await expect.element(page.getByRole("tab", { name: "Archived", selected: true })).toBeVisible();
});

it("shows the batch that expires next also where six are never written off", async () => {
  // Seven batches, B0 with 2020-01 to B6 with 2020-07, are one more than the alert shows at first.
  const batches = Array.from({ length: 7 }, (_, n) => ({ no: `B${n}`, exp: `2020-0${n + 1}`, qty: 5 }));
  useBiz.setState({ products: [aProduct({ name: "Syrup", batchTrack: true, stock: 35, batches })] });
  draw(
    <MemoryRouter>
      <InventoryScreen />
    </MemoryRouter>,
  );
  const last = page.getByRole("button", { name: "Syrup · B6" });
  // Waiting for B5 first makes sure that the alert is drawn; before that, the absence of B6 would
  // prove nothing.
  await expect.element(page.getByRole("button", { name: "Syrup · B5" })).toBeInTheDocument();
  expect(last.elements()).toEqual([]);
  await page.getByRole("button", { name: "See all 7" }).click();
  await expect.element(last).toBeInTheDocument();
});
