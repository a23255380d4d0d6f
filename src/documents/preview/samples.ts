import { todayUTC } from "@/base/dates";
import type { Invoice, Sale } from "@/store/records/sales";

/** A made-up invoice, to try a design on. */
export const sampleInvoice = (): Invoice => ({
  id: "in_demo_1",
  no: "INV-0001",
  date: todayUTC(),
  billTo: "Rangoli Trading Company",
  billPhone: "9800000147",
  billAddress: "3 Phoolwali Chowk, Satara",
  billGstin: "27AABPR0000B1ZN",
  billEmail: "accounts@rangoli.example",
  items: [
    { name: "A4 Copier Paper (500 sheets)", hsn: "4802", qty: 10, rate: 280, gstRate: 18 },
    { name: "Ball Pens (box of 50)", hsn: "9608", qty: 4, rate: 350, gstRate: 18 },
  ],
  taxType: "cgst-sgst",
  note: "Goods once sold will not be taken back.",
});

/** A made-up counter sale, to try a slip on. */
export const sampleSale = (): Sale => ({
  id: "sl_demo_9A4F21",
  date: todayUTC(),
  time: "18:42",
  customer: "Meera Joshi",
  custPhone: "9800000258",
  lines: [
    { productId: "pd_demo_1", name: "Basmati Rice 1 kg", qty: 2, price: 120, cost: 96 },
    { productId: "pd_demo_2", name: "Toor Dal 1 kg", qty: 1, price: 165, cost: 140 },
    { productId: "pd_demo_3", name: "Sunflower Oil 1 L", qty: 1, price: 145, cost: 128 },
  ],
  amount: 550,
  cost: 460,
  mode: "upi",
  note: "Paid via UPI",
});
