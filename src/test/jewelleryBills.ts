import type { JewelleryLine, JewellerySale } from "../store/records/jewellery";

/** 9.5 g net: taxable ₹60,340, with 3% GST ₹62,150.20. */
export const aRing = (fields: Partial<JewelleryLine> = {}): JewelleryLine => ({
  id: "jl_ring",
  name: "Gold ring",
  hsn: "7113",
  metal: "Gold",
  purity: "22K",
  grossWt: 10,
  stoneWt: 0.5,
  pieces: 1,
  metalRate: 6000,
  makingCharge: 1500,
  wastagePct: 2,
  stoneValue: 800,
  discount: 100,
  gstRate: 3,
  ...fields,
});

/** One such ring, not paid yet. */
export const aJewellerySale = (fields: Partial<JewellerySale> = {}): JewellerySale => ({
  id: "jsale_abc12x",
  invoiceNo: "INV-0007",
  date: "2026-07-17",
  time: "14:30",
  customer: "Meera Joshi",
  lines: [aRing()],
  taxType: "cgst-sgst",
  payments: [],
  status: "unpaid",
  ...fields,
});
