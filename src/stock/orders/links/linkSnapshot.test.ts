import { expect, it, vi } from "vitest";
import { EMPTY_STATE } from "@/store/records/document";
import type { OrderLink } from "@/store/records/workspace";
import { anInvoice, anItem, aParty, aProduct } from "@/test/builders";
import { buildLinkSnapshot, type LinkData, newLinkToken, offeredGoods, snapshotHash } from "./linkSnapshot";

const billed = (date: string, ...lines: Parameters<typeof anItem>[0][]) =>
  anInvoice({ date, items: lines.map(anItem) });

const shop: LinkData = {
  business: { ...EMPTY_STATE.business, name: "", phone: "", upiId: "shop@upi" },
  contacts: [
    aParty({ id: "sri", name: "Sri", priceTier: "wholesale", salesmanId: "ravi", beat: "Mon", openingBalance: 1234.5 }),
    aParty({ id: "om", name: "Om", salesmanId: "ravi", openingBalance: 99.49 }),
    aParty({ id: "other", name: "Other" }),
  ],
  dueOf: (party) => party.openingBalance ?? 0,
  goods: offeredGoods({
    products: [
      aProduct({
        id: "t",
        name: "Toor",
        unit: "kg",
        price: 120,
        prices: { wholesale: 110, distributor: 0 },
        stock: 5,
        lowAt: 5,
      }),
      aProduct({ id: "a", name: "atta", unit: "", price: 50, slabs: [{ minQty: 1, price: 48 }], stock: 0 }),
      aProduct({ name: "Delivery", kind: "service" }),
      aProduct({ name: "Old", status: "archived" }),
      aProduct({ name: " " }),
    ],
    invoices: [
      billed("2026-01-09", { productId: "t", gstRate: 18, free: true }),
      billed("2026-01-05", { productId: "t", gstRate: 12 }),
      billed("2026-01-05", { productId: "t", gstRate: 5 }, { productId: "t", gstRate: 0 }),
      billed("2026-01-01", { productId: "t", gstRate: 28 }),
    ],
  }),
};
const link: OrderLink = { id: "olk_1", token: "", kind: "retailer", partyId: "sri", label: "Sri", createdAt: "" };
const written = (value: unknown) => JSON.stringify(value).replaceAll('"', "");

it("shows a party its own rates and due, and no count of the stock", () => {
  const snapshot = buildLinkSnapshot(link, shop, "now");
  expect(written(snapshot)).toBe(
    "{v:1,kind:retailer,biz:{name:Shop,upi:shop@upi},label:Sri,lid:olk_1," +
      "parties:[{id:sri,name:Sri,due:1235,tier:retail,beat:Mon}]," +
      "items:[{id:a,name:atta,stock:out,r:48},{id:t,name:Toor,unit:kg,gst:0,stock:low,r:110}],at:now}",
  );
  expect(snapshotHash(snapshot)).toBe("7d8ycz:301");
});

it("shows a salesman his parties and every list of rates", () => {
  const { parties, items } = buildLinkSnapshot(
    { ...link, kind: "salesman", partyId: undefined, staffId: "ravi" },
    shop,
  );
  expect(written(parties)).toBe(
    "[{id:sri,name:Sri,due:1235,tier:wholesale,beat:Mon},{id:om,name:Om,due:99,tier:retail}]",
  );
  expect(written(items)).toBe("[{id:a,name:atta,stock:out,r:50},{id:t,name:Toor,unit:kg,gst:0,stock:low,r:120,w:110}]");
});

it("tells a salesman's parties of one name apart", () => {
  const contacts = ["Agra", "Pune"].map((address) => aParty({ name: "Om", phone: "", address, salesmanId: "ravi" }));
  const { parties } = buildLinkSnapshot({ ...link, kind: "salesman", staffId: "ravi" }, { ...shop, contacts });
  expect(parties).toMatchObject([{ beat: "Agra" }, { beat: "Pune" }]);
});

it.each([
  ["registered", 18],
  ["composition", undefined],
] as const)("announces the GST that an order will have: %s", (gstStatus, gst) => {
  const goods = [{ product: aProduct(), gst: 18 }];
  const { items } = buildLinkSnapshot(link, { ...shop, business: { ...shop.business, gstStatus }, goods });
  expect(items.map((item) => item.gst)).toEqual([gst]);
});

it("makes a token of 32 characters without the bytes that would favour some", () => {
  const bytes = Uint8Array.from({ length: 48 }, (_, at) => [0, 26, 247, 248, 255, 250][at % 6]);
  const random = vi.spyOn(crypto, "getRandomValues").mockReturnValue(bytes);
  expect(newLinkToken()).toBe(`${"Aa9".repeat(10)}Aa`);
  random.mockRestore();
});
