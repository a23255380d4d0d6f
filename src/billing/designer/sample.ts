import { addDays, todayUTC } from "@/base/dates";
import { numberOf, type Typed } from "@/base/figures";
import { sampleInvoice } from "@/documents/preview/samples";
import { showGstOnDocs } from "@/store/gst/gst";
import { isJewelleryBiz } from "@/store/profile/businessType";
import type { Business } from "@/store/records/business";
import type { Invoice, InvoiceItem } from "@/store/records/sales";
import type { InvoiceDesign } from "@/store/records/settings";

/** What the panels let the owner try out. None of it is ever stored. */
export interface SampleInputs {
  prefix: string;
  buyer: string;
  phone: string;
  gstin: string;
  address: string;
  shipTo: string;
  placeOfSupply: string;
  taxType: Invoice["taxType"];
  reverseCharge: boolean;
  shipping: Typed;
  packaging: Typed;
  /** Comes off the first line. */
  discount: Typed;
  roundOff: boolean;
}

export const SAMPLE_DUE_DATE = addDays(todayUTC(), 15);
export const SAMPLE_TERMS = "Payment due within 15 days";

export const TRADE_INPUTS: SampleInputs = {
  prefix: "INV-2026-",
  buyer: "Rangoli Traders Pvt Ltd",
  phone: "+91 98000 00147",
  gstin: "27AABPR0000B1ZN",
  address: "Shop 14, Market Road, Dadar, Mumbai 400014",
  shipTo: "Warehouse 7, Godown Lane, Thane 400604",
  placeOfSupply: "Maharashtra (27)",
  taxType: "cgst-sgst",
  reverseCharge: false,
  shipping: 120,
  packaging: 50,
  discount: 20,
  roundOff: true,
};

const JEWELLERY_INPUTS: SampleInputs = {
  ...TRADE_INPUTS,
  buyer: "Meera Tiwari",
  address: "22, Civil Lines, Prayagraj 211001",
  shipping: 0,
  packaging: 0,
};

/** What the panels start with. */
export const firstInputs = (business: Business) => (isJewelleryBiz(business) ? JEWELLERY_INPUTS : TRADE_INPUTS);

const GOLD = { qty: 1, unit: "pc", gstRate: 3, hsn: "7113", metal: "Gold" };

// prettier-ignore
const ORNAMENTS: (InvoiceItem & { code: string; certificate?: string })[] = [
  {
    ...GOLD, name: "Gold Ring (Floral Design)", code: "RNG-01", purity: "22K", huid: "HUID-482913",
    grossWt: 10, stoneWt: 0, netWt: 10, metalRate: 7000,
    wastagePct: 10, wastageValue: 7000, makingCharge: 2500, stoneValue: 0, rate: 79_500,
  },
  {
    ...GOLD, name: "Diamond Pendant (18K)", code: "PDT-04", purity: "18K", huid: "HUID-730164", certificate: "CERT-5521904",
    grossWt: 4.5, stoneWt: 0.5, netWt: 4, metalRate: 5800,
    wastagePct: 8, wastageValue: 1856, makingCharge: 1800, stoneValue: 12_000, rate: 38_856,
  },
];

const tradeBill = (date: string): Partial<Invoice> => ({
  paidAmount: 2000,
  payments: [{ id: "pay_sample_1", mode: "Bank Transfer", amount: 2000, date, ref: "NEFT-204817" }],
  paymentTerms: SAMPLE_TERMS,
  exchange: {
    metal: "Old Core",
    grossWt: 2,
    purity: "Std",
    rate: 250,
    value: 500,
    note: "Old toner cartridge exchange credit applied.",
  },
  note: "Goods once sold will not be taken back.",
});

const jewelleryBill = (date: string): Partial<Invoice> => ({
  items: ORNAMENTS,
  paidAmount: 50_000,
  payments: [{ id: "pay_sample_1", mode: "UPI / IMPS", amount: 50_000, date, ref: "UPI-60418275" }],
  paymentTerms: "Net Immediate / Against Delivery",
  exchange: {
    metal: "Old Gold",
    grossWt: 4.2,
    purity: "20K",
    rate: 6100,
    value: 25_620,
    note: "Old ornament exchange credit applied.",
  },
  note: "Certified BIS Hallmarked Jewellery. Certified weights and purities guaranteed. 100% buyback guarantee as per prevailing rates.",
});

/** The bill that fills the preview and the test print. */
export function designerSample(inputs: SampleInputs, business: Business, design: InvoiceDesign): Invoice {
  const date = todayUTC();
  const bill = { ...sampleInvoice(), ...(isJewelleryBiz(business) ? jewelleryBill(date) : tradeBill(date)) };
  const items = bill.items.map((item, at) => ({
    ...item,
    ...(at === 0 && { discount: numberOf(inputs.discount) }),
    // No bill has the column of a cess that it does not charge.
    ...(at === 0 && design.columns.includes("cess") && { cessRate: 1 }),
    // As on the real bills of a dealer who may charge no tax: else the total would hold a tax that no row shows.
    ...(!showGstOnDocs(business) && { gstRate: 0 }),
  }));
  return {
    ...bill,
    items,
    no: `${inputs.prefix}001`,
    date,
    dueDate: SAMPLE_DUE_DATE,
    billTo: inputs.buyer,
    billPhone: inputs.phone,
    billGstin: inputs.gstin,
    billAddress: inputs.address,
    shipTo: design.blocks.includes("shipto") ? inputs.shipTo : undefined,
    placeOfSupply: inputs.placeOfSupply,
    taxType: inputs.taxType,
    shipping: numberOf(inputs.shipping),
    packaging: numberOf(inputs.packaging),
    reverseCharge: inputs.reverseCharge,
    roundOff: inputs.roundOff,
  };
}
