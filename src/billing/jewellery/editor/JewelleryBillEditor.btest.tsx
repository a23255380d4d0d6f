import { expect, it, onTestFinished, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { configOf } from "@/store/jewellery/config";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { useBiz } from "@/store/useBiz";
import { aParty, aProduct } from "@/test/builders";
import { draw } from "@/test/draw";
import { typeEvery } from "@/test/typeEvery";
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

it.each([
  ["registered", "Add your GSTIN in Settings to continue."],
  ["unregistered", "Customer name (2+ letters) needed to save."],
] as const)("asks a shop without a GSTIN that is %s: %s", async (gstStatus, missing) => {
  useBiz.setState({ business: { ...EMPTY_BUSINESS, gstStatus } });
  draw(<Editor />);
  await expect.element(page.getByText(missing)).toBeVisible();
});

it("keeps the shop's making charge right for the weight and the rate until another one is typed", async () => {
  useBiz.setState({ business: EMPTY_BUSINESS });
  useBiz.getState().setJewelleryConfig({ makingMode: "percent", makingRate: 12 });
  draw(<Editor />);
  const making = page.getByLabelText("Making");
  const typing = async (label: string, text: string) => {
    await page.getByLabelText(label).fill(text);
    return (making.element() as HTMLInputElement).value;
  };
  await typing("Rate / g", "6000");
  expect(await typing("Gross wt (g)", "10")).toBe("0");
  await page.getByRole("button", { name: "auto" }).click();
  await expect.element(making).toHaveValue("7200");
  expect(await typing("Gross wt (g)", "12")).toBe("8640");
  expect(await typing("Stone wt (g)", "2")).toBe("7200");
  expect(await typing("Rate / g", "6100")).toBe("7320");
  await typing("Making", "7000");
  expect(await typing("Gross wt (g)", "15")).toBe("7000");
});

it("takes the amount that is typed right after “Add payment”, and a double click for one", async () => {
  useBiz.setState({ business: EMPTY_BUSINESS });
  setRate(6000);
  draw(<Editor />);
  await page.getByLabelText("Gross wt (g)").fill("10");
  await page.getByRole("button", { name: "Add payment" }).dblClick();
  await userEvent.keyboard("20000");
  await expect.element(page.getByLabelText("Bill summary")).toHaveTextContent("Balance due₹41,800");
});

it.each([
  ["HSN", "७११८", "7118"],
  ["HUID", "ab12cd", "AB12CD"],
])("takes an %s typed as %s, and writes it as the authorities do", async (label, typed, official) => {
  draw(<Editor />);
  await page.getByLabelText(label).fill(typed);
  await expect.element(page.getByLabelText(label)).toHaveValue(official);
});

it("leaves the name to whoever types it, asks whose khata it is, and takes a scan out of the field it lands in", async () => {
  const meera = aParty({ id: "meera", name: "Meera", phone: "9800000001", address: "Hubli" });
  const chain = aProduct({ name: "Chain", barcode: "8901030865275" });
  const business = { ...EMPTY_BUSINESS, gstin: "27AAAPN0000A1ZU" };
  useBiz.setState({ business, contacts: [meera], products: [chain], jewellerySales: [] });
  draw(<Editor />);
  const [name, phone] = [page.getByRole("combobox", { name: "Customer name *" }), page.getByLabelText("Phone")];
  await phone.fill("98000 00001");
  await userEvent.tab();
  await expect.element(name).toHaveValue("");
  await name.fill("meera");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByLabelText("Billing address (optional)")).toHaveValue("Hubli");

  await page.getByLabelText("Email (optional)").click();
  await typeEvery(100).scan("8901030865275");
  await expect.element(page.getByLabelText("Item name")).toHaveValue("Chain");
  await expect.element(page.getByLabelText("Email (optional)")).toHaveValue("");
  await expect.element(page.getByLabelText("Gross wt (g)")).toHaveFocus();
  await userEvent.keyboard("10");
  await page.getByLabelText("Rate / g").fill("6000");

  await phone.fill("9800000002");
  await page.getByRole("button", { name: "New customer" }).click();
  await page.getByRole("button", { name: "Save only" }).click();
  await expect
    .poll(() => useBiz.getState().jewellerySales)
    .toMatchObject([{ customer: "Meera", custPhone: "9800000002" }]);
  expect(useBiz.getState().jewellerySales[0].custId).not.toBe("meera");
});
