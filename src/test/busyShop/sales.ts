import { roundPaise } from "@/base/money";
import { fyLabel, fyOf } from "@/store/assets/depreciation";
import { gstinState } from "@/store/gst/gst";
import { priceLines } from "@/store/parties/pricing";
import type { Contact } from "@/store/records/parties";
import type { Invoice, Sale } from "@/store/records/sales";
import { linkedToSale, saleOfInvoice } from "@/store/sales/invoiceSale";
import { nextInvoiceNo } from "@/store/sales/numbering";
import { saleMoves, withCounterTax } from "@/store/sales/saleLines";
import { GODOWNS, goodsInStock, goodsOf, lineOf, moveGoods } from "./goods";
import { anyOf, type Shop } from "./shop";

/** An invoice with the sale behind it. */
export interface Bill {
  party: Contact;
  invoice: Invoice;
  sale: Sale;
}

/** Bills two to five items at the party's prices, now and then out of a godown. */
export function billParty(shop: Shop, party: Contact, mode: string): Bill {
  const { books, date, time } = shop;
  const count = 2 + shop.roll(4);
  const godown = shop.roll(10) === 0 ? anyOf(shop, GODOWNS).id : "";
  const there = godown ? goodsInStock(shop, count, godown) : [];
  const godownId = there.length === count ? godown : "";
  const lines = (godownId ? there : goodsInStock(shop, count)).map(({ product, qty }) => lineOf(product, qty, 0));
  const goods = goodsOf(shop, lines);
  const state = gstinState(party.gstin || books.business.gstin);
  const invoice: Invoice = {
    id: shop.id("inv"),
    no: nextInvoiceNo(books, "").no,
    date,
    custId: party.id,
    billTo: party.name,
    billPhone: party.phone,
    billAddress: party.address,
    billGstin: party.gstin ?? "",
    billEmail: party.email ?? "",
    items: priceLines(lines, goods, party.priceTier, party.extraDiscount),
    taxType: state === gstinState(books.business.gstin) ? "cgst-sgst" : "igst",
    note: "",
    fy: fyLabel(fyOf(date)),
    placeOfSupply: state,
  };
  books.invoiceSeq++;
  const sale = takeGoods(shop, { ...saleOfInvoice(invoice, { mode, godownId }, goods), time, id: shop.id("sale") });
  return { party, sale, invoice: linkedToSale(invoice, sale, goodsOf(shop, lines)) };
}

/** Sells a few pieces to somebody who walks in and pays. */
export function sellAtCounter(shop: Shop): void {
  const lines = goodsInStock(shop, 1 + shop.roll(3)).map(({ product: { id, name, price, cost = 0 }, qty }) => ({
    productId: id,
    name,
    qty: Math.ceil(qty / 4),
    price,
    cost,
  }));
  const sum = (field: "price" | "cost") => roundPaise(lines.reduce((total, line) => total + line.qty * line[field], 0));
  const sale: Sale = {
    id: shop.id("sale"),
    date: shop.date,
    time: shop.time,
    customer: "Walk-in",
    lines,
    amount: sum("price"),
    cost: sum("cost"),
    mode: anyOf(shop, ["cash", "cash", "upi"]),
  };
  const taxed = withCounterTax(sale, { business: shop.books.business, products: goodsOf(shop, lines) });
  shop.books.sales.push(takeGoods(shop, taxed));
}

function takeGoods(shop: Shop, sale: Sale): Sale {
  const taken = saleMoves(sale).map(({ productId, ...move }) => moveGoods(shop, productId, move));
  return { ...sale, lines: sale.lines?.map((line, at) => (taken[at] ? { ...line, taken: taken[at] } : line)) };
}
