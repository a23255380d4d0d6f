import { expect, it } from "vitest";
import { createBiz } from "../createBiz";
import { anInvoice, anOrder, aParty, aSale } from "@/test/builders";
import { aJewellerySale } from "@/test/jewelleryBills";
import { createTestPlatform } from "@/test/testPlatform";

it("makes one party of a new buyer, and imports older buyers once", () => {
  const biz = createBiz(createTestPlatform());
  const bill = (date: string, customer: string) => aSale({ date, customer, custPhone: "9800000001" });
  const sales = [bill("2026-07-02", "Asha"), bill("2026-07-01", "asha stores"), aSale({ customer: "Walk-in" })];
  biz.setState({ sales });
  biz.getState().importSaleBuyers();
  expect(biz.getState().contacts).toEqual([]);

  biz.setState({ session: { kind: "owner" } });
  biz.getState().importSaleBuyers();
  expect(biz.getState().contacts).toMatchObject([{ name: "asha stores", createdDate: "2026-07-01" }]);
  expect(biz.getState().auditLogs[0]!.summary).toBe('Saved buyer "asha stores" from a bill');
  expect(biz.getState().saveBuyers(sales)).toBe(0);

  biz.setState({ contacts: [] });
  biz.getState().importSaleBuyers();
  expect(biz.getState().contacts).toEqual([]);
});

it("joins two parties with their bills and orders", () => {
  const biz = createBiz(createTestPlatform());
  const kept = aParty({ name: "Sri Traders", phone: "9800000147", openingBalance: 100 });
  const dropped = aParty({ name: "Shri Traders", phone: "9800000148", openingBalance: 50, gstin: "27ABCDE1234F1Z0" });
  const other = aSale({ customer: "Asha" });
  const named = { customer: "Shri Traders", custPhone: "9800000148" };
  biz.setState({ contacts: [kept, dropped], sales: [aSale(named), other], salesOrders: [anOrder(named)] });

  biz.getState().mergeContacts(kept.id, kept.id);
  expect(biz.getState().contacts).toHaveLength(2);
  biz.getState().mergeContacts(kept.id, dropped.id);
  const { contacts, sales, salesOrders, auditLogs } = biz.getState();
  expect(contacts).toMatchObject([{ id: kept.id, openingBalance: 150, gstin: "27ABCDE1234F1Z0" }]);
  // The papers keep the name and the number that they were made out to.
  for (const record of [sales[0], salesOrders[0]]) expect(record).toMatchObject({ ...named, custId: kept.id });
  expect(sales[1]).toBe(other);
  expect(auditLogs[0]!.summary).toBe('Merged duplicate party "Shri Traders" into "Sri Traders"');
});

it("gives the jewellery bills of a copy to the party that stays", () => {
  const biz = createBiz(createTestPlatform());
  const kept = aParty({ name: "Meera Joshi", phone: "9800000147" });
  const copy = aParty({ name: "Meera Joshi", phone: "9800000148", createdDate: "2026-05-01" });
  const bills = [aJewellerySale({ custId: copy.id }), aJewellerySale({ custPhone: copy.phone }), aJewellerySale()];
  biz.setState({ contacts: [kept, copy], jewellerySales: bills });

  biz.getState().mergeContacts(kept.id, copy.id);
  expect(biz.getState().jewellerySales).toEqual([
    { ...bills[0], custId: kept.id },
    { ...bills[1], custId: kept.id },
    { ...bills[2], custId: kept.id },
  ]);
});

it("keeps its own bills with a party that takes the phone of its copy, but for those of a third party", () => {
  const biz = createBiz(createTestPlatform());
  const [kept, copy, third] = ["", "9800000148", "9811111111"].map((phone) => aParty({ phone }));
  const own = { custPhone: "9800000001" };
  const theirs = aSale({ mode: "credit", amount: 70, custPhone: third.phone });
  const sales = [aSale({ mode: "credit", ...own }), theirs];
  biz.setState({ contacts: [kept, copy, third], sales, salesOrders: [anOrder(own)] });

  biz.getState().mergeContacts(kept.id, copy.id);
  expect(biz.getState().contacts.map((party) => biz.books.due(party))).toEqual([1000, 70]);
  expect(biz.getState().salesOrders[0].custId).toBe(kept.id);
});

it("keeps bills and orders with a party that gets another phone, but for those of another party", () => {
  const biz = createBiz(createTestPlatform());
  const [party, namesake] = ["", "9811111111"].map((phone) => aParty({ phone }));
  const bill = (amount: number, custPhone?: string) => aSale({ mode: "credit", amount, custPhone });
  const sales = [bill(1000, "9800000001"), bill(5, ""), bill(70, namesake.phone)];
  biz.setState({ contacts: [party, namesake], sales, salesOrders: [anOrder({ custPhone: "9800000001" })] });

  biz.getState().crmUpdate("contacts", party.id, { phone: "98000 00002" });
  expect(biz.getState().contacts.map((each) => biz.books.due(each))).toEqual([1005, 70]);
  expect(biz.getState().salesOrders[0].custId).toBe(party.id);
});

it.each([
  ["a bill is made out to a younger namesake by an earlier date", ["", "9811111111"], { custPhone: "9822222222" }],
  ["somebody else has the phone that a bill of his names", ["", ""], { customer: "Asha", custPhone: "9800000001" }],
])("leaves a party its bills when %s", (_, [phone, newPhone], buyer) => {
  const biz = createBiz(createTestPlatform());
  const { addSale, crmUpdate } = biz.getState();
  const bill = { mode: "credit", date: "2026-07-10", amount: 100 };
  const party = aParty({ phone, createdDate: "2026-07-10" });
  biz.setState({
    contacts: [party],
    sales: [aSale({ ...bill, custPhone: "" }), aSale({ ...bill, custPhone: "9800000001" })],
  });
  const dues = () => biz.getState().contacts.map((each) => [each.id === party.id, biz.books.due(each)]);

  if (newPhone) crmUpdate("contacts", party.id, { phone: newPhone });
  addSale(aSale({ ...bill, date: "2026-07-01", amount: 7, ...buyer }));
  expect(dues()).toEqual([
    [false, 7],
    [true, 200],
  ]);
});

it("leaves a party its bills when it gets a phone and has a namesake without one", () => {
  const biz = createBiz(createTestPlatform());
  const [party, namesake] = ["2026-07-01", "2026-07-02"].map((createdDate) => aParty({ phone: "", createdDate }));
  biz.setState({ contacts: [party, namesake], sales: [aSale({ mode: "credit", custPhone: "" })] });

  biz.getState().crmUpdate("contacts", party.id, { phone: "9800000001" });
  expect(biz.getState().contacts.map((each) => biz.books.due(each))).toEqual([1000, 0]);
});

it("leaves a third party its bills when a merged one takes a phone that is on them", () => {
  const biz = createBiz(createTestPlatform());
  const kept = aParty({ name: "Asha", phone: "", createdDate: "2026-01-01" });
  const copy = aParty({ name: "Asha Kirana", phone: "9800000001", createdDate: "2026-07-02" });
  const third = aParty({ name: "Raju", phone: "" });
  const sales = [aSale({ mode: "credit", customer: "Raju", custPhone: copy.phone })];
  biz.setState({ contacts: [kept, copy, third], sales });

  biz.getState().mergeContacts(kept.id, copy.id);
  expect(biz.getState().contacts.map((each) => biz.books.due(each))).toEqual([0, 1000]);
});

it("leaves a party its sale that comes back from a deleted invoice, also when a namesake has come meanwhile", () => {
  const biz = createBiz(createTestPlatform());
  const { addInvoice, updateSale, addSale, deleteInvoice } = biz.getState();
  const party = aParty({ name: "Sri", createdDate: "2026-07-10" });
  const sale = aSale({ mode: "credit", customer: "Raju", custPhone: party.phone });
  biz.setState({ contacts: [party], sales: [sale] });
  const { id } = addInvoice(anInvoice({ saleId: sale.id, billTo: "Asha", billPhone: "9800000001" }));
  updateSale(sale.id, { invoiceId: id });
  addSale(aSale({ mode: "credit", customer: "Raju", custPhone: "", date: "2026-07-01", amount: 7 }));

  deleteInvoice(id);
  expect(biz.getState().contacts.map(({ name }, at) => [name, biz.books.due(biz.getState().contacts[at])])).toEqual([
    ["Raju", 7],
    ["Asha", 0],
    ["Sri", 1000],
  ]);
});
