import { expect, it, vi } from "vitest";
import { page } from "vitest/browser";
import { platform, useBiz } from "@/store/useBiz";
import { anInvoice, aParty } from "@/test/builders";
import { draw } from "@/test/draw";
import { PUNE_SELLER, SOAP } from "@/test/taxMonth";
import { GstReportsBlock } from "./GstReportsBlock";

it("offers GSTR-1 for a whole month only, and keeps its warnings while other periods are looked at", async () => {
  const invoices = Array.from({ length: 14 }, (_, at) => anInvoice({ no: `A_${at}`, items: [SOAP] }));
  useBiz.setState({ business: { ...PUNE_SELLER, gstin: "" }, invoices });
  const download = vi.spyOn(platform.files, "download").mockImplementation(() => {});
  const show = (start: string, end: string, label = "July") => draw(<GstReportsBlock period={{ start, end, label }} />);
  const gstr1 = page.getByRole("button", { name: "GSTR-1 JSON" });

  const box = show("2026-07-01", "2026-07-31");
  await gstr1.click();
  expect(download).toHaveBeenCalledWith(
    "GSTR1_gstin_072026.json",
    expect.stringContaining('"txval":1400'),
    "application/json",
  );

  show("2026-06-01", "2026-06-31");
  expect(box.textContent).toBe("");

  show("2026-07-13", "2026-07-19", "Last 7 days");
  await expect.element(gstr1).toBeDisabled();
  expect(box.textContent).toContain("GSTR-1 JSON is made for one month at a time");
  expect(box.textContent).toContain("Check before uploading July");
  expect(page.getByText("invoice no may hold only").elements()).toHaveLength(11);
  expect(box.textContent).toContain("…and 3 more.");
});

it("hands Tally the purchases of a month without sales, with the return of an earlier bill, but not of a deleted one", async () => {
  const goods = { date: "2026-07-02", items: [SOAP], total: 118, refund: 0 };
  useBiz.setState({
    invoices: [],
    purchaseBills: [{ ...goods, id: "june", date: "2026-06-30" }],
    debitNotes: ["june", "gone"].map((billId) => ({ ...goods, id: billId, no: `DN-${billId}`, billId })),
  });
  const download = vi.spyOn(platform.files, "download").mockImplementation(() => {});
  draw(<GstReportsBlock period={{ start: "2026-07-01", end: "2026-07-31", label: "July" }} />);
  await page.getByRole("button", { name: "Tally XML" }).click();
  expect(new Set((download.mock.lastCall![1] as string).match(/DN-\w+/g))).toEqual(new Set(["DN-june"]));
});

it("books a customer in Tally under the name on his bill, also where another one has it", async () => {
  const contacts = ["9800000001", "9800000002"].map((phone) => aParty({ id: phone, name: "Gupta", phone }));
  const invoices = contacts.map(({ id }) => anInvoice({ custId: id, billTo: "Gupta", date: "2026-07-02" }));
  useBiz.setState({ contacts, invoices, purchaseBills: [], debitNotes: [] });
  const download = vi.spyOn(platform.files, "download").mockImplementation(() => {});
  draw(<GstReportsBlock period={{ start: "2026-07-01", end: "2026-07-31", label: "July" }} />);
  await page.getByRole("button", { name: "Tally XML" }).click();
  const ledgers = (download.mock.lastCall![1] as string).match(/<PARTYLEDGERNAME>[^<]*/g);
  expect(ledgers).toEqual(["<PARTYLEDGERNAME>Gupta", "<PARTYLEDGERNAME>Gupta"]);
});
