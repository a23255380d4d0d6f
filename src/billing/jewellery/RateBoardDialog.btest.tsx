import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { configOf } from "@/store/jewellery/config";
import { draw } from "@/test/draw";
import { RateBoardDialog } from "./RateBoardDialog";

const RATES = { "24K": 10150, "22K": 9250, "18K": 7620 };

function openBoard() {
  const rates = Object.entries(RATES).map(([purity, rate]) => ({ metal: "Gold", purity, rate }));
  draw(<RateBoardDialog config={{ ...configOf(), rates }} onClose={() => undefined} />);
  return Object.keys(RATES).map((purity) => page.getByLabelText(`Gold · ${purity}`));
}

it("writes a new rate over the old one after a press, also where the cursor is already", async () => {
  const [first] = openBoard();
  await expect.element(first).toHaveFocus();
  await first.click();
  await userEvent.keyboard("10210");
  await expect.element(first).toHaveValue("10210");
});

it("leads by Tab from rate to rate, and to the bin only from an emptied one", async () => {
  const [first, second, third] = openBoard();
  await expect.element(first).toHaveFocus();
  await userEvent.keyboard("10210{Tab}9310{Tab}7650{Shift>}{Tab}{/Shift}{Delete}{Tab}{Enter}");
  await expect.element(second).not.toBeInTheDocument();
  await expect.element(first).toHaveValue("10210");
  await expect.element(third).toHaveValue("7650");
});
