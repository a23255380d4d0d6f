import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { aProduct } from "@/test/builders";
import { draw } from "@/test/draw";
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
  useBiz.setState({ products: [soap] });
  await expect.element(page.getByText("Soap")).toBeVisible();
  useBiz.setState({ products: [rice, soap] });
  await expect.element(grain).toHaveAttribute("aria-pressed", "false");
});
