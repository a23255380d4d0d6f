import { expect, it, onTestFinished, vi } from "vitest";
import { page } from "vitest/browser";
import { configOf } from "@/store/jewellery/config";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { JewelleryBillEditor } from "./JewelleryBillEditor";

function Editor() {
  const config = useBiz((state) => configOf(state.business.jewellery));
  return <JewelleryBillEditor config={config} onClose={() => undefined} onStored={() => undefined} />;
}

const setRate = (rate: number) =>
  useBiz.getState().setJewelleryConfig({ rates: [{ metal: "Gold", purity: "22K", rate }] });

it("prices and dates an empty bill that stood open overnight as of the morning, and leaves a begun one alone", async () => {
  vi.setSystemTime("2026-03-31T20:00");
  onTestFinished(() => void vi.useRealTimers());
  useBiz.setState({ business: EMPTY_BUSINESS });
  setRate(6000);
  draw(<Editor />);
  const [rate, date] = [page.getByLabelText("Rate / g"), page.getByLabelText("Bill date")];
  await expect.element(rate).toHaveValue("6000");

  vi.setSystemTime("2026-04-01T09:15");
  setRate(6100);
  await expect.element(rate).toHaveValue("6100");
  await expect.element(date).toHaveValue("2026-04-01");

  await page.getByLabelText("Gross wt (g)").fill("10");
  setRate(6200);
  await expect.element(page.getByLabelText("Bill summary")).toHaveTextContent("Metal value₹61,000");
});

it("takes an HSN code in Hindi digits, which the GST portal would refuse", async () => {
  draw(<Editor />);
  await page.getByLabelText("HSN").fill("७११८");
  await expect.element(page.getByLabelText("HSN")).toHaveValue("7118");
});
