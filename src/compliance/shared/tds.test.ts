import { expect, it } from "vitest";
import { EMPTY_BUSINESS } from "@/store/records/business";
import type { PurchaseBill, SupplierPayment } from "@/store/records/parties";
import { anItem, aParty, aPayment, aSale } from "@/test/builders";
import { tdsByCustomers, tdsOnSuppliers, watch194Q } from "./tds";

const tds = (date: string, amount: number, section?: string) => aPayment({ mode: "tds", date, amount, section });
const heldFrom = (supplierId: string, ...payment: Parameters<typeof tds>): SupplierPayment => ({
  ...tds(...payment),
  supplierId,
});
const bill = (supplierId: string, rate: number, date = "2025-06-01"): PurchaseBill => ({
  id: `${supplierId}${rate}`,
  supplierId,
  date,
  items: [anItem({ rate }), anItem({ rate: 900_000, free: true })],
  total: rate * 1.18,
});
const suppliers = [
  { id: "mill", name: "Annapurna Mills" },
  { id: "oil", name: "Kisan Oils" },
];

it("lists what customers held back in a year, one row for a party, day and section", () => {
  const party = aParty({ openingPayments: [tds("2026-03-31", 0.1)] });
  const sales = [
    aSale({ payments: [tds("2026-03-31", 50, "194C"), tds("2026-03-31", 0.2, "194Q"), tds("2026-04-01", 7)] }),
    aSale({
      customer: "",
      payments: [tds("2025-04-01", 30, ""), tds("2025-03-31", 9), aPayment({ date: "2025-05-05" })],
    }),
  ];
  expect(tdsByCustomers(sales, [party], "2025-26")).toMatchObject([
    { date: "2025-04-01", party: "Customer", section: "194Q", amount: 30 },
    { date: "2026-03-31", party: "Sri Traders", section: "194Q", amount: 0.3 },
    { date: "2026-03-31", party: "Sri Traders", section: "194C", amount: 50 },
  ]);
});

it("adds up the TDS of one customer, however his bills name him, and never that of two with one name", () => {
  const parties = ["ram", "shyam"].map((id) => aParty({ id, name: "Gupta", phone: "" }));
  const bill = (custId: string, customer: string, amount: number) =>
    aSale({ custId, customer, payments: [tds("2025-09-01", amount)] });
  const sales = [bill("ram", "Gupta", 10), bill("shyam", "Gupta", 200), bill("ram", "Gupta Stores", 5)];
  expect(tdsByCustomers(sales, parties, "2025-26").map(({ party, amount }) => [party, amount])).toEqual([
    ["Gupta", 15],
    ["Gupta", 200],
  ]);
});

it("lists what was held back from suppliers, also from one who is gone", () => {
  const payments = [
    heldFrom("mill", "2025-09-02", 100),
    heldFrom("gone", "2025-09-01", 40, "194J"),
    heldFrom("mill", "2025-09-02", 25),
  ];
  expect(tdsOnSuppliers(payments, suppliers, "2025-26")).toMatchObject([
    { date: "2025-09-01", party: "Supplier", section: "194J", amount: 40 },
    { date: "2025-09-02", party: "Annapurna Mills", section: "194Q", amount: 125 },
  ]);
});

it("watches suppliers from ₹40 lakh and taxes what is above ₹50 lakh", () => {
  const bills = [
    bill("oil", 4_500_000),
    bill("oil", 2_000_000, "2026-04-01"),
    bill("mill", 6_000_000),
    bill("mill", 200_500),
    bill("small", 3_999_999.99),
    // Added up by the computer, these come to a hair less than ₹40 lakh.
    ...[3_999_999.4, 0.3, 0.3].map((rate) => bill("gone", rate)),
  ];
  const payments = [
    heldFrom("mill", "2025-07-01", 700),
    heldFrom("mill", "2025-07-02", 100.5, "194Q"),
    heldFrom("mill", "2025-07-03", 500, "194C"),
    heldFrom("mill", "2026-04-01", 9),
  ];
  expect(watch194Q(bills, suppliers, payments, EMPTY_BUSINESS, "2025-26")).toEqual([
    { supplierId: "mill", supplier: "Annapurna Mills", value: 6_200_500, over: 1_200_500, tds: 1201, deducted: 800.5 },
    { supplierId: "oil", supplier: "Kisan Oils", value: 4_500_000, over: 0, tds: 0, deducted: 0 },
    { supplierId: "gone", supplier: "Supplier", value: 4_000_000, over: 0, tds: 0, deducted: 0 },
  ]);
});
