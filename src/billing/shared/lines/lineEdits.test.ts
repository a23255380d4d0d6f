import { expect, it } from "vitest";
import { faultIn } from "@/base/figures";
import { readMonth } from "@/base/months";
import type { Product } from "@/store/records/stock";
import { anItem, aProduct } from "@/test/builders";
import { typedOver } from "./draftLine";
import {
  appended,
  blankInvoiceLine,
  withQty,
  discounted,
  expiring,
  findItems,
  finishLines,
  givenFree,
  inUnit,
  linked,
  linkedByName,
  named,
  packed,
  priced,
  scanned,
} from "./lineEdits";
import type { LinePricing } from "./pricing";

const soap = aProduct({
  id: "soap",
  name: "Bath Soap",
  barcode: " 8901030865275 ",
  sku: "SOAP-1",
  price: 10,
  prices: { wholesale: 9 },
  slabs: [{ minQty: 24, price: 8.5 }],
  gstRate: 12,
  hsn: "34011190",
  unit: "pcs",
  pack: { unit: "box", size: 12 },
});
const rice = aProduct({ id: "rice", name: "Rice", price: 50, scheme: { buy: 10, free: 1 }, unit: "kg" });

const prices = (fields: Partial<LinePricing> = {}): LinePricing => ({
  products: [soap, rice],
  byId: new Map([soap, rice].map((product) => [product.id, product])),
  tier: "retail",
  discPct: 0,
  isJewellery: false,
  noGst: false,
  ...fields,
});
const wholesale = prices({ tier: "wholesale" });
const blank = blankInvoiceLine();

it("bills the trade in packs and everybody else in pieces, at the price for the quantity", () => {
  expect(linked(blank, soap, wholesale)).toMatchObject({ qty: 1, unit: "box", packSize: 12, rate: 108, gstRate: 12 });
  expect(linked({ ...blank, qty: 24 }, soap, prices())).toMatchObject({ unit: "pcs", rate: 8.5, hsn: "34011190" });
  expect(linked(blank, { ...rice, unit: "g", price: 0.0625 }, prices())).toMatchObject({ unit: "g", rate: 0.0625 });
  const buying = linked(blank, soap, prices({ rateOf: () => 7, discPct: 5 }));
  expect(buying).toMatchObject({ packSize: 12, rate: 84 });
  expect(buying.discPct).toBeUndefined();
});

it("lets a computed rate follow quantity and unit, and leaves a typed one alone", () => {
  const line = linked(blank, soap, wholesale);
  expect(withQty(line, 2, wholesale)).toMatchObject({ qty: 2, rate: 102 });
  expect(withQty(line, 0, wholesale)).toMatchObject({ qty: 0, rate: 108 });
  expect(packed({ ...line, qty: 2, rate: 102 }, false, wholesale)).toMatchObject({ qty: 2, unit: "pcs", rate: 9 });

  const typed = priced(line, 100, wholesale);
  expect(withQty(typed, 2, wholesale).rate).toBe(100);
  expect(packed(typed, false, wholesale)).toMatchObject({ unit: "pcs", rate: 100 });
});

it.each([
  ["the pack", "box", { unit: "box", packSize: 12, rate: 120 }, { unit: "kg", rate: 50 }],
  ["pieces", "pcs", { unit: "pcs", rate: 9 }, { unit: "kg", rate: 50 }],
  ["a unit in which it does not come", "bag", { unit: "box", packSize: 12, rate: 108 }, { unit: "kg", rate: 50 }],
])("counts an item in %s where that was chosen, whoever buys", (_, unit, asSoap, asRice) => {
  const pricing = unit === "box" ? prices() : wholesale;
  const line = linked(inUnit(blank, unit), soap, pricing);
  expect(line).toMatchObject(asSoap);
  expect(linked(line, rice, pricing)).toMatchObject(asRice);
  expect(linked(linked(line, rice, pricing), soap, pricing)).toMatchObject(asSoap);
});

it("keeps the item of a line whose name is typed over with the same name, and finds it for one typed in full", () => {
  const line = priced(linked(blank, soap, wholesale), 100, wholesale);
  const renamed = named(line, "Bath Soap, blue", soap);
  expect(renamed.productId).toBeUndefined();
  expect(named(renamed, "bath soap ", soap)).toMatchObject({ productId: "soap", rate: 100, packSize: 12 });

  const byHand = { ...blank, name: "bath soap", qty: 3 };
  expect(linkedByName(byHand, undefined, prices())).toMatchObject({ productId: "soap", qty: 3, rate: 10 });
  expect(linkedByName({ ...byHand, rate: 12 }, undefined, prices())).toMatchObject({ productId: "soap", rate: 12 });
  const toTrade = prices({ tier: "wholesale" });
  expect(linkedByName(byHand, undefined, toTrade)).toMatchObject({ packSize: 12, rate: 102 });
  expect(linkedByName({ ...byHand, rate: 9 }, undefined, toTrade)).not.toHaveProperty("packSize");
  expect(linkedByName({ ...byHand, rate: 99, unit: "box" }, undefined, toTrade)).toMatchObject({ packSize: 12 });
  const twice = prices({ products: [soap, { ...soap, id: "other" }] });
  expect(linkedByName(byHand, undefined, twice)).toBe(byHand);
});

it("keeps a discount typed in rupees, and works out the party's percentage at every change", () => {
  const party = prices({ discPct: 5 });
  const [line] = finishLines([{ ...linked(blank, rice, party), qty: 2 }], party);
  expect(line.discount).toBe(5);
  expect(finishLines([line], party)[0]).toBe(line);
  expect(finishLines([discounted(line, 15), anItem()], party)[0].discount).toBe(15);
  // Put on another item for a party without a percentage, the 5 rupees would stay for no reason.
  expect(linked(line, soap, prices()).discount).toBeUndefined();
});

it("adds a scheme's free goods for all lines of an item together, after the others", () => {
  const bought = { ...linked(blank, rice, prices()), qty: 6 };
  const free = givenFree({ ...bought, qty: 50 }, true, prices());
  const lines = finishLines([bought, free, { ...bought, qty: 5 }], prices());
  expect(lines.map(({ name, qty, scheme }) => [name, qty, scheme])).toEqual([
    ["Rice", 6, undefined],
    ["Rice", 50, undefined],
    ["Rice", 5, undefined],
    ["Rice (free, 10+1)", 1, true],
  ]);
  expect(appended(lines, blank).added).toBe(3);
  expect(finishLines(lines, prices({ rateOf: () => 1 }))).toHaveLength(4);
});

it("gives a line free and charges for it again, also when only its rate is typed", () => {
  const free = givenFree({ ...linked(blank, soap, wholesale), discount: 4 }, true, wholesale);
  expect(free).toMatchObject({ free: true, rate: 0 });
  expect(free.discount).toBeUndefined();
  expect(linked(free, rice, wholesale).rate).toBe(0);
  expect(givenFree(free, false, wholesale)).toMatchObject({ rate: 108 });
  expect(priced(free, 5, wholesale).free).toBeUndefined();
});

it.each([
  ["the party's discount", {}, { rate: 9, discPct: 5 }],
  ["a typed rate and discount", { rate: 7, discount: 15 }, { rate: 7, discount: 15 }],
  ["a discount that was taken out", { discount: 0 }, { rate: 9, discount: 0 }],
])("gives %s back once “Free” was ticked by mistake", (_, typed, terms) => {
  const party = prices({ tier: "distributor", discPct: 5 });
  const line = typedOver(linked(blank, { ...soap, pack: undefined, price: 9 }, party), typed);
  const pricing = { ...party, byId: new Map([["soap", { ...soap, price: 9 }]]) };
  const free = givenFree(line, true, pricing);
  expect([free.rate, free.discount, free.discPct]).toEqual([0, undefined, undefined]);
  expect(givenFree(free, false, pricing)).toMatchObject(terms);
});

it("adds a scanned item to its line, never to one that is given free", () => {
  const scan = (lines: Parameters<typeof scanned>[0], code = "8901030865275") => scanned(lines, code, prices());
  const free = givenFree(linked(blank, soap, prices()), true, prices());
  const first = scan([free])!;
  expect(first.added).toBe(1);
  expect(first.lines.map((line) => [line.qty, line.rate])).toEqual([[1, 0], [1, 10]]); // prettier-ignore
  expect(scan(first.lines)!.lines.map((line) => line.qty)).toEqual([1, 2]);

  const byHand = anItem({ name: " bath soap ", qty: 3 });
  expect(scan([byHand])!.lines).toEqual([{ ...byHand, qty: 4 }]);
  expect(scan([free], "890103086527")).toBeUndefined();
});

it.each([
  ["pieces", prices(), 23, { qty: 24, rate: 8.5 }],
  ["boxes", wholesale, 1, { qty: 2, rate: 102 }],
])("charges one more scan the price for the quantity, as if it were typed: %s", (_, pricing, qty, line) => {
  const typed = withQty(linked(blank, soap, pricing), qty, pricing);
  expect(scanned([typed], soap.barcode!, pricing)?.lines).toMatchObject([line]);
});

it("takes a scanned code for the item on the shelf, not for the archived one that it replaced", () => {
  const old = aProduct({ id: "old", name: "Bath soap, old price", barcode: soap.barcode, status: "archived" });
  const itemOf = (products: Product[]) => scanned([], soap.barcode!, prices({ products }))?.lines[0].productId;
  expect([itemOf([old, soap]), itemOf([old])]).toEqual(["soap", "old"]);
});

it("puts no GST on the lines of a business that shows none", () => {
  const lines = [anItem({ gstRate: 18, cessRate: 5 }), anItem({ gstRate: 0 })];
  const finished = finishLines(lines, prices({ noGst: true }));
  expect(finished.map(({ gstRate, cessRate }) => [gstRate, cessRate])).toEqual([[0, undefined], [0, undefined]]); // prettier-ignore
  expect(finished[1]).toBe(lines[1]);
});

it("takes what a jeweller sells for 22K gold, but not a gift box", () => {
  const jeweller = prices({ isJewellery: true });
  const line = blankInvoiceLine(jeweller);
  const [ring, box] = ["7113", "4819"].map((hsn) => linked(line, aProduct({ hsn }), jeweller));
  expect([line, ring, box].map(({ metal, purity }) => metal && `${metal} ${purity}`)).toEqual(["Gold 22K", "Gold 22K", undefined]); // prettier-ignore
});

it.each([
  ["oa", ["soap"]],
  ["soap-", ["soap"]],
  ["8901030", []],
  ["old", []],
  ["", ["soap", "old"]],
])("finds the items that %j may mean", (typed, ids) => {
  const old = aProduct({ id: "old", name: "Old item", status: "archived" });
  const odd = { ...soap, name: {}, sku: 7 } as unknown as typeof soap;
  expect(findItems([odd, soap, old, rice], typed, 2).map(({ id }) => id)).toEqual(ids);
});

it("holds a line back while its expiry is no month, and keeps nothing of that", () => {
  const line = { name: "Syrup", hsn: "", qty: 1, rate: 30, gstRate: 12, exp: "2027-01" };
  const wrong = expiring(line, readMonth("13/28", { label: "Expiry" }));
  expect([wrong.exp, faultIn(wrong)]).toEqual([undefined, "Expiry: “13/28” is not a month. Type it like 03/2028."]);
  expect(expiring(wrong, "2028-03")).toEqual({ ...line, exp: "2028-03" });
});
