import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { aProduct } from "@/test/builders";
import { draw } from "@/test/draw";
import { ServiceCards } from "./ServiceCards";

it("changes only what was edited of a service, so a charge set meanwhile on another device stays", async () => {
  const wash = aProduct({ kind: "service", name: "Car wash", price: 300 });
  useBiz.setState({ products: [wash] });
  draw(<ServiceCards services={[wash]} onBill={() => {}} />);

  await page.getByRole("button", { name: "Edit" }).click();
  useBiz.setState({ products: [{ ...wash, price: 350 }] });
  await page.getByRole("textbox", { name: "Duration" }).fill("40 min");
  await page.getByRole("button", { name: "Save changes" }).click();
  expect(useBiz.getState().products).toMatchObject([{ name: "Car wash", price: 350, duration: "40 min" }]);
});
