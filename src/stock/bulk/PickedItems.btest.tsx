import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { aProduct } from "@/test/builders";
import { draw } from "@/test/draw";
import { PickedItems } from "./PickedItems";
import { useSelection } from "./useSelection";

const rice = aProduct({ name: "Rice" });

function List() {
  const selection = useSelection();
  return selection.ids.size > 0 ? (
    <PickedItems selection={selection} listed={[rice]} categories={[]} />
  ) : (
    <button type="button" onClick={() => selection.toggle(rice.id)}>
      Pick
    </button>
  );
}

it("asks on Escape about what is typed for the picked items, and keeps them picked until it is discarded", async () => {
  useBiz.setState({ products: [rice] });
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
  draw(<List />);
  await press("Pick");
  await press("Category / supplier");
  const category = page.getByPlaceholder("Grocery");
  await category.fill("Snacks");
  await userEvent.keyboard("{Escape}");
  await press("Keep typing");
  await expect.element(category).toHaveValue("Snacks");
  await userEvent.keyboard("{Escape}{Escape}");
  await expect.element(category).toHaveValue("Snacks");

  await category.fill("");
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("button", { name: "Pick" })).toBeVisible();
});
