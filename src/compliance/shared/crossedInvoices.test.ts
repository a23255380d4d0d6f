import { afterEach, expect, it, vi } from "vitest";
import { anInvoice, anItem, aProduct, aSale } from "@/test/builders";
import { type CloudDevice, firstDevice, ownerDevice } from "@/test/cloud/devices";
import { createTestCloud } from "@/test/cloud/testCloud";
import { gstr1Json } from "./gstr1";

const SOAP = { productId: "soap", name: "Soap", qty: 10, rate: 100, gstRate: 18 };

afterEach(() => void vi.useRealTimers());

async function twoDevices() {
  vi.useFakeTimers({ toFake: ["Date", "setTimeout", "clearTimeout", "setInterval", "clearInterval"] });
  const cloud = await createTestCloud();
  const shop = await firstDevice(cloud, { products: [aProduct({ id: "soap", name: "Soap", stock: 100, cost: 60 })] });
  const saleId = shop.state.addSale(aSale({ amount: 1180, lines: [{ ...SOAP, price: 118 }] }));
  const order = shop.state.addSalesOrder({ date: "2026-07-17", customer: "Asha", items: [anItem(SOAP)] });
  await shop.sync();
  const home = await ownerDevice(cloud, shop.bizId);
  const syncBoth = async () => {
    for (const device of [home, shop, home]) await device.sync();
  };
  return { shop, home, saleId, order, syncBoth };
}

const filed = ({ state }: CloudDevice) =>
  gstr1Json(state.invoices, state.creditNotes, state.business, "2026-07", state);

it("taxes a sale once of which two devices made an invoice, tells of it, and lets either go", async () => {
  const { shop, home, saleId, syncBoth } = await twoDevices();
  for (const { state } of [shop, home]) {
    const { id } = state.addInvoice(anInvoice({ saleId, items: [anItem(SOAP)] }));
    state.updateSale(saleId, { invoiceId: id });
  }
  await syncBoth();

  for (const device of [shop, home]) {
    const { invoices, sales, syncNote } = device.state;
    const counted = invoices.find(({ id }) => id === sales[0].invoiceId)!;
    const other = invoices.find(({ id }) => id !== counted.id)!;
    const text = `Two devices made an invoice of one sale: ${counted.no} counts, ${other.no} does not.`;
    expect(syncNote).toMatchObject({ text: expect.stringContaining(text), auto: false });
    const { json, warnings } = filed(device);
    expect(json.b2cs).toMatchObject([{ txval: 1000, camt: 90, samt: 90 }]);
    expect(warnings).toContainEqual(expect.stringContaining(`${other.no}: made of the same sale as ${counted.no}`));
  }

  shop.state.deleteInvoice(shop.state.sales[0].invoiceId!);
  await syncBoth();
  for (const device of [shop, home]) {
    expect(device.state.sales).toMatchObject([{ invoiceId: device.state.invoices[0].id }]);
    expect(filed(device)).toMatchObject({
      json: { b2cs: [{ txval: 1000 }] },
      warnings: expect.not.arrayContaining([/same sale/]),
    });
  }
});

it("tells of an order that two devices billed in full", async () => {
  const { shop, home, order, syncBoth } = await twoDevices();
  for (const { state } of [shop, home]) {
    const { id, items } = state.addInvoice(anInvoice({ billTo: "Asha", items: [anItem(SOAP)] }), { mode: "credit" });
    state.supplySalesOrder(order.id, id, items);
  }
  await syncBoth();
  const text = /Two devices billed order \S+: INV-0001 and INV-A0001 hold more than was ordered\./;
  for (const { state } of [shop, home]) expect(state.syncNote).toMatchObject({ text: expect.stringMatching(text) });
});
