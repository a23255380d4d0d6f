/*
 * Provides a sample jeweller's profile and one day of trade to go with it. The profile and the
 * bills share one rate for 22K gold, so the billed price matches the day's rate list.
 * demoJewelleryDay makes the customers first, since the bills refer to their ids, and works out
 * the full payment with the shop's own totals function. It only returns these records and saves
 * nothing.
 */
import { todayISO } from "@/base/dates";
import { uid } from "@/base/ids";
import { DEFAULT_JEWELLERY_CONFIG } from "../jewellery/config";
import type { NewJewellerySale } from "../jewellery/jewelleryActions";
import { newLineId } from "../jewellery/lines";
import { jewellerySaleTotals } from "../jewellery/totals";
import type { Business } from "../records/business";
import type { JewelleryLine } from "../records/jewellery";
import type { Contact } from "../records/parties";

/** The sample jeweller is found again by this name. */
export const DEMO_JEWELLER = "Kanak Mala Jewellers (Demo)";

/**
 * Used by the rate list, the line price and the making charge, so one change here keeps all three
 * in step.
 */
const RATE_22K = 6850;

/**
 * The colours contain #, which would start a fragment in a data URL and cut the picture off. The
 * profile therefore passes this text through encodeURIComponent.
 */
const LOGO = `<svg xmlns="http://www.w3.org/2000/svg" width="160" height="160" viewBox="0 0 160 160">
<rect width="160" height="160" rx="24" fill="#fbf4e2"/>
<circle cx="80" cy="80" r="54" fill="none" stroke="#c9992b" stroke-width="10"/>
<text x="80" y="94" text-anchor="middle" font-family="Georgia, serif" font-size="40" fill="#7a5a12">KM</text>
</svg>`;

/** The profile of the sample jeweller, with today's rates. */
export const demoJeweller = (): Partial<Business> => ({
  name: DEMO_JEWELLER,
  legalName: DEMO_JEWELLER,
  owner: "Nalini Zaveri",
  type: "Jewellery Shop",
  workshop: "jewellery",
  sells: "products",
  mode: "offline",
  staffMode: "team",
  dialCode: "+91",
  phone: "5550100300",
  email: "counter@kanakmala.example",
  address: "7 Sonar Galli, Kalbadevi, Mumbai, Maharashtra 400002",
  addrLine: "7 Sonar Galli, Kalbadevi",
  city: "Mumbai",
  state: "Maharashtra",
  pin: "400002",
  gstStatus: "registered",
  gstin: "27ZZZFZ0000Z1ZV",
  upiId: "kanakmala@upi.example",
  upiName: "Kanak Mala Jewellers",
  logo: `data:image/svg+xml,${encodeURIComponent(LOGO)}`,
  currency: "INR",
  jewellery: {
    ...DEFAULT_JEWELLERY_CONFIG,
    rates: [
      { metal: "Gold", purity: "24K", rate: 7420 },
      { metal: "Gold", purity: "22K", rate: RATE_22K },
      { metal: "Gold", purity: "18K", rate: 5610 },
      { metal: "Silver", purity: "925", rate: 92 },
    ].map((rate) => ({ ...rate, updatedAt: todayISO() })),
    makingRate: 12,
    wastageDefault: 3,
  },
});

/**
 * Builds a 22K line without stones or discount. The making charge is 12 percent of the gold's
 * value, rounded to a whole rupee: 8.2 g gives 6850 × 8.2 × 0.12 = 6740.4, so 6740. It goes by the
 * total weight, and pieces does not multiply it. The 12 and 3 percent repeat makingRate and
 * wastageDefault of the profile, and must be changed with them.
 */
const ornament = (name: string, grossWt: number, pieces: number): JewelleryLine => ({
  id: newLineId(),
  name,
  hsn: "7113",
  metal: "Gold",
  purity: "22K",
  grossWt,
  stoneWt: 0,
  pieces,
  metalRate: RATE_22K,
  makingCharge: Math.round(RATE_22K * grossWt * 0.12),
  wastagePct: 3,
  stoneValue: 0,
  discount: 0,
  gstRate: 3,
});

/** Two customers and today's bill of each: one paid in full, one with old gold, an advance and a rest. */
export function demoJewelleryDay(): { customers: Contact[]; bills: NewJewellerySale[] } {
  const date = todayISO();
  // Each call draws new ids, so calling twice gives separate customers, not the same two again.
  const customers = [
    { name: "Shalini Kapadia", phone: "5550100301" },
    { name: "Vikram Sawant", phone: "5550100302" },
  ].map((customer) => ({ ...customer, id: uid("con"), email: "", tags: "customer", createdDate: date }));
  // Each bill repeats the customer's name and phone beside custId. The const assertion keeps
  // taxType a literal, which the type of a bill needs.
  const [first, second] = customers.map(
    ({ id, name, phone }) => ({ date, taxType: "cgst-sgst", customer: name, custPhone: phone, custId: id }) as const,
  );
  const lines = [ornament("Gold Bangles (pair)", 12.45, 2), ornament("Gold Chain 18 inch", 8.2, 1)];
  // Totalled from the same lines and tax type as the first bill, so its payment stays exactly full
  // when a rate or weight changes.
  const { payable } = jewellerySaleTotals(lines, "cgst-sgst");
  // In the second bill the old gold's value is written out, not computed: 5.2 g × 6200 = 32,240.
  // Change all three together.
  return {
    customers,
    bills: [
      {
        ...first,
        custAddress: "21 Sea View, Dadar West, Mumbai 400028",
        time: "11:20",
        lines,
        payments: [{ date, amount: payable, mode: "UPI", ref: "UPI-DEMO-0001" }],
        note: "Demo bill — paid in full",
      },
      {
        ...second,
        time: "16:05",
        lines: [ornament("Gold Ring (gents)", 18.6, 1)],
        oldGold: {
          metal: "Gold",
          purity: "22K",
          grossWt: 5.2,
          netWt: 5.2,
          rate: 6200,
          value: 32_240,
          note: "Old bangle, exchanged",
        },
        advanceAdjusted: 5000,
        payments: [{ date, amount: 50_000, mode: "Cash" }],
        note: "Demo bill — old gold + advance + part payment",
      },
    ],
  };
}
