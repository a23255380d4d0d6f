import { expect, it } from "vitest";
import { createBiz } from "@/store/createBiz";
import { partiesIn } from "@/store/parties/matching";
import { orderPending } from "@/store/sales/orders";
import { anItem, anOrder, aParty, aProduct } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";
import { typedOver } from "./lines/draftLine";
import { answeredBy, NEW_CUSTOMER, NOBODY, numbered, type SoldBill, soldTo, soldToTyped, whoOwes } from "./whoBuys";

const soap = aProduct({ id: "soap", price: 120, prices: { wholesale: 90 }, scheme: { buy: 10, free: 1 } });
const goods = { products: [soap], noGst: false };
const HUBLI = { phone: "9800000147", gstin: "29AABCS1429B1ZB", address: "Hubli" };
const ram = aParty({ id: "ram", name: "Ram Traders", ...HUBLI, creditLimit: 5000 });
const raj = aParty({ id: "raj", name: "Raj Depot", phone: "9800000003", priceTier: "wholesale", extraDiscount: 10 });
const jai = aParty({ id: "jai", name: "Jai Agency", phone: "" });

const line = anItem({ productId: "soap", qty: 2, rate: 120 });
const bill = (fields: Partial<SoldBill> = {}): SoldBill => ({ ...NOBODY, items: [line], ...fields });
/** The bill after these bought it, one after the other. */
const sold = (first: SoldBill, ...buyers: Parameters<typeof soldTo>[1][]) =>
  buyers.reduce<SoldBill>((now, buyer) => soldTo(now, buyer, goods), first);
const terms = ({ items }: SoldBill) => items.map(({ rate, discount }) => [rate, discount]);

it.each([
  ["a rate of ₹7", { rate: 7 }, [7, 1.4], [7, undefined]],
  ["a discount of ₹15", { discount: 15 }, [90, 15], [120, 15]],
  ["the price of the catalogue", { rate: 120 }, [120, 24], [120, undefined]],
  ["nothing", {}, [90, 18], [120, undefined]],
])("keeps %s that was typed on a line, whoever buys", (_, typed, forRaj, forNobody) => {
  const first = sold(bill({ items: [typedOver(line, typed)] }), { party: raj });
  expect(terms(first)).toEqual([forRaj]);
  expect(terms(sold(first, { party: ram }))).toEqual([forNobody]);
  expect(terms(sold(first, { billTo: "Mohan" }))).toEqual([forNobody]);
});

it.each([
  ["another party", { party: jai }, { billTo: "Jai Agency", pay: "cash" }],
  ["somebody typed", { billTo: "Ram Kirana" }, { billTo: "Ram Kirana", pay: "cash" }],
  ["another customer of his name", { billTo: "Ram Traders", phone: "98", custId: NEW_CUSTOMER }, { phone: "98" }],
])("gives %s nothing that came from the party before or was set for it", (_, next, his) => {
  const forRam = sold(bill(), { party: ram });
  expect(forRam).toMatchObject({ ...HUBLI, billTo: "Ram Traders", pay: "credit" });
  const set = { ...forRam, placeOfSupply: "29", shipTo: "Hubli", address: "Hubli 2", ownSplit: "igst" as const };
  expect(sold(set, next)).toMatchObject({
    phone: "",
    gstin: "",
    address: "",
    shipTo: "",
    placeOfSupply: "",
    ownSplit: "cgst-sgst",
    ...his,
  });
  // A slip of the finger in his name, or his name picked once more, loses nothing.
  expect(sold(set, { billTo: "Ram Tradersx" }, { billTo: "Ram Traders" })).toMatchObject({ ...set, custId: undefined, left: expect.anything(), typedFor: expect.anything() }); // prettier-ignore
  expect(sold(set, { party: ram })).toEqual(set);
});

it("gives a party whose name is typed back its own number, and not the one that led to another party", () => {
  const typed = { ...sold(bill(), { party: ram }), phone: raj.phone! };
  const back = sold(typed, { party: raj }, { billTo: "Ram Traders" });
  expect(back).toMatchObject({ ...HUBLI, party: ram });
  // From then on, his name in capitals changes nothing.
  const set = sold(back, { billTo: "Mohan" }, { party: ram });
  expect(sold({ ...set, placeOfSupply: "27" }, { billTo: "RAM TRADERS" }).placeOfSupply).toBe("27");
});

it("keeps what was typed before anybody was known where the party has nothing of its own", () => {
  const typed = bill({ phone: "9811111111", address: "Shop 4", shipTo: "Godown 4", placeOfSupply: "27" });
  expect(sold(typed, { party: jai })).toMatchObject({ phone: "9811111111", address: "Shop 4", shipTo: "Godown 4" });
  expect(sold(typed, { party: ram })).toMatchObject({ ...HUBLI, shipTo: "", placeOfSupply: "" });
  expect(sold({ ...typed, gstin: HUBLI.gstin }, { party: ram }).placeOfSupply).toBe("27");
  expect(sold(bill({ pay: "upi", isPayTyped: true }), { party: ram }, { party: jai }).pay).toBe("upi");
});

it("bills an order at the booked terms to the party that booked it, and at his own prices to anybody else", () => {
  const order = anOrder({ customer: "Raj Depot", items: [{ ...line, qty: 10, rate: 80, discount: 50 }] });
  const first = { ...sold(bill(), { party: raj }), order, items: orderPending(order) };
  expect(terms(sold(first, { party: ram }))).toEqual([[120, undefined], [0, undefined]]); // prettier-ignore
  expect(terms(sold(first, { party: ram }, { party: raj }))).toEqual([[80, 50], [0, undefined]]); // prettier-ignore
  expect(terms(sold({ ...first, saleId: "s1" }, { party: ram }))).toEqual([[80, 50]]);
});

const om = ["9800000001", "9800000002", ""].map((phone, at) => aParty({ id: `${at + 1}`, name: "Om Stores", phone }));
const alike = ["x", "y"].map((id) => aParty({ id, name: "Alike", phone: "" }));
const twice = ["t1", "t2"].map((id) => aParty({ id, name: "Twice", phone: "9866666666" }));
const home = ["a", "b"].map((id) => aParty({ id, name: `Shop ${id}`, phone: "9877777777" }));
const { books } = (() => {
  const shop = createBiz(createTestPlatform());
  shop.setState({ contacts: [ram, raj, jai, ...om, ...alike, ...twice, ...home] });
  return shop;
})();

/** A name that stays on the bill letter by letter, with a detail typed while it stood there. */
const typedFor = (name: string) => ({ ...sold(bill(), { billTo: name }), gstin: HUBLI.gstin, shipTo: "Godown 4" });

it.each([
  ["a party that is picked", typedFor("Gupta Stores"), [{ party: jai }], ""],
  ["one whose letters were typed first", typedFor("Gupta Stores"), [{ billTo: "j" }, { party: jai }], ""],
  ["one whose name was typed over the other", typedFor("Gupta Stores"), [{ billTo: "Jai Agency" }, { party: jai }], ""],
  ["a party whose name begins like the other", typedFor("Jai"), [{ party: jai }], ""],
  ["a walk-in", typedFor("Gupta Stores"), [{ billTo: "Walk-in" }], ""],
  ["a party after a walk-in", typedFor("Gupta Stores"), [{ billTo: "Walk-in" }, { party: jai }], ""],
  ["the second party that is picked", typedFor("Gupta Stores"), [{ party: raj }, { party: jai }], ""],
  ["nobody known, while his name is typed on", typedFor("Gupta"), [{ billTo: "Gupta S" }], HUBLI.gstin],
  ["a party for whom it was typed", typedFor("Jai Agency"), [{ party: jai }], HUBLI.gstin],
  ["a party whose name was typed on", typedFor("Jai Ag"), [{ billTo: "Jai Agency" }, { party: jai }], HUBLI.gstin],
  ["a party whose name was corrected", typedFor("Jia Agency"), [{ billTo: "Jai Agency" }, { party: jai }], HUBLI.gstin],
  ["whoever is found after it was typed", typedFor(""), [{ billTo: "j" }, { party: jai }], HUBLI.gstin],
  ["whoever is picked after that one", typedFor(""), [{ party: raj }, { party: jai }], HUBLI.gstin],
])("leaves a detail that was typed before to nobody but whom it was typed for: %s", (_, typed, buyers, gstin) => {
  expect(sold(typed, ...buyers)).toMatchObject({ gstin, shipTo: gstin && "Godown 4" });
});

it.each([
  ["a name that nobody has", "Ramesh Patil", ""],
  ["a name that several have", "Om Stores", ""],
  ["the same name, corrected and typed on", "Gupta Stories Ltd", HUBLI.gstin],
  ["no name yet", "", HUBLI.gstin],
])("leaves a detail to %s that is typed over the one before, once the field is left", (_, billTo, gstin) => {
  const left = soldToTyped(sold(typedFor("Gupta Stores"), { billTo }), books.partiesOf, goods);
  expect(left).toMatchObject({ billTo, gstin, shipTo: gstin && "Godown 4" });
  expect(soldToTyped(left, books.partiesOf, goods)).toBe(left);
});

it.each<[billTo: string, phone: string, party?: string, among?: string]>([
  ["ram traders ", "", "ram"],
  ["Ram", ""],
  ["Walk-in", ""],
  ["", "+91 98000 00147", "ram"],
  ["Suresh", "9800000147", undefined, "ram"],
  ["+91 98000 00147", "", undefined, "ram"],
  ["Om Stores", "", undefined, "1 2 3"],
  ["Om Stores", "9800000002", "2"],
  ["Om Stores", "9800000147", undefined, "1 2 3 ram"],
  ["Raj Depot", "9800000147", undefined, "raj ram"],
  ["Suresh", "9877777777", undefined, "a b"],
  ["Shop b", "9877777777", "b"],
  ["Jai Agency", "9811111111", "jai"],
  ["Jai Agency", "9800000147", undefined, "jai ram"],
  ["Ram Traders", "9811111111", undefined, "ram"],
  ["Om Stores", "9811111111", undefined, "1 2 3"],
  ["Twice", "9866666666", "t1"],
])(
  "takes the name %j with the number %j for the party %s, or leaves it open among %s",
  (billTo, phone, ...expected) => {
    const owes = ({ party, among }: ReturnType<typeof whoOwes>) => [
      party?.id,
      among.map(({ id }) => id).toSorted().join(" ") || undefined, // prettier-ignore
    ];
    const typed = { ...bill(), billTo, phone };
    const debtor = whoOwes(typed, books.partiesOf);
    expect(owes(debtor)).toEqual([expected[0], expected[1]]);

    for (const party of [undefined, ...debtor.among]) {
      const told = sold(typed, answeredBy(typed, party));
      expect(told).toMatchObject({ billTo, ...(phone && { phone }) });
      if (party || !expected[0]) expect(owes(whoOwes(told, books.partiesOf))).toEqual([party?.id, undefined]);
    }
  },
);

it("stays on credit for whoever is named as the debtor, though he has no limit of his own", () => {
  const onCredit = { ...sold(bill(), { party: ram }), phone: "9811111111" };
  for (const debtor of [aParty({ id: "other", name: "Ram Traders" }), undefined])
    expect(sold(onCredit, answeredBy(onCredit, debtor)).pay).toBe("credit");
});

it.each([
  ["a party without a phone, whose first one it is", jai, "9811111111", "jai"],
  ["a party without a phone, which has that of another one", jai, "9800000147", undefined],
  ["a party with another phone", ram, "9811111111", undefined],
  ["a party with that phone", ram, "98000 00147", "ram"],
])("goes on holding for picked %s when a number is typed", (_, party, phone, custId) => {
  const picked = sold(bill(), { party });
  expect(numbered(picked, phone, books.partiesOf)).toEqual({ phone, custId });
});

it("asks again whose a bill is once the party that was picked is deleted, though but one of its name is left", () => {
  const [old, gone] = alike;
  const { among } = whoOwes(sold(bill(), { party: gone }), partiesIn([old]));
  expect(among).toEqual([old]);
});
