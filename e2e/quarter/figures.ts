/**
 * April to June 2025 at Navrangi Traders in Pune, worked out by hand. Never mend a figure by copying what the program
 * shows: do the sum again.
 *
 * Rice has 5 % GST and sells for 2,150, powder has 18 % and sells for 99.99. An invoice adds the GST to these prices,
 * rounding each half of it by itself; at the counter it lies within them.
 */

export const GSTIN = {
  own: "27AAPFU0939F1ZV",
  rangoli: "27AABPR0000B1ZN",
  surat: "24AABPS0000C1ZQ",
  kesar: "29AABPK0000D1ZM",
  deccan: "27AABPD0000E1ZV",
};

/** A sum of rupees and paise, without the dust that binary fractions leave. */
export const sum = (...amounts: number[]) => amounts.reduce((paise, each) => paise + Math.round(each * 100), 0) / 100;

// What was bought

/**
 * 3 April, from Karnataka. These rates are the cost of all that is sold from then on.
 *   rice     20 × 1,850 = 37,000.00   IGST 1,850.00
 *   powder  307 × 82.45 = 25,312.15   IGST 4,556.19, or twice 2,278.09
 * The form of a purchase always adds two halves, so Tally needs a paisa of round-off.
 */
export const K101 = { taxable: 62_312.15, igst: 6406.19, roundOff: -0.01, total: 68_718.33 };
/** 20 May: two bags go back. */
export const DN1 = { taxable: 3700, igst: 185, total: 3885 };
/** 10 April. 15 % a year are 15,000, spread over the 356 days until 31 March. */
export const VAN = { price: 100_000, half: 9000, total: 118_000, firstYear: 15_000 };

// What was sold. `half` is CGST, and SGST as well.

/** 30 April, ten minutes before midnight: to Rangoli, who get 2 % off, on credit. Cost: 6 × 1,850 + 50 × 82.45. */
export const INV1 = {
  rice: { qty: 6, taxable: 12_642, half: 316.05 }, // 12,900 − 258
  powder: { qty: 50, taxable: 4899.51, half: 440.96 }, // 4,999.50 − 99.99; 9 % are 440.9559
  taxable: 17_541.51,
  half: 757.01,
  gst: 1514.02,
  total: 19_055.53,
  cost: 15_222.5,
};
/** Four bags of that order are still to go: 8,600 − 172, and twice 210.70. */
export const STILL_ORDERED = 8849.4;

/** 1 May, ten minutes after midnight: at the counter, for cash. Cost: 1,850 + 3 × 82.45. */
export const CASH_SALE = {
  rice: { qty: 1, taxable: 2047.62, half: 51.19 }, // 2,150 ÷ 1.05
  powder: { qty: 3, taxable: 254.21, half: 22.88 }, // 299.97 ÷ 1.18
  taxable: 2301.83,
  gst: 148.14,
  total: 2449.97,
  cost: 2097.35,
};

/** 12 May: to Gujarat, of which 20,000 are paid at once. Cost: 25 × 1,850 + 120 × 82.45. */
export const INV2 = {
  rice: { qty: 25, taxable: 53_750, igst: 2687.5 },
  powder: { qty: 120, taxable: 11_498.8, igst: 2069.78 }, // 11,998.80 − 500; 18 % are 2,069.784
  taxable: 65_248.8,
  gst: 4757.28,
  total: 70_006.08,
  cost: 56_144,
};
/** 2 June: 20 of that powder come back. 1,999.80 less a sixth of the discount, 83.33; 18 % are 344.9646. */
export const CN1 = { taxable: 1916.47, gst: 344.96, total: 2261.43, cost: 1649 };

/** 23 June, the last day of the week before: two bags on Meena's udhar, at the counter. 4,300 ÷ 1.05. */
export const UDHAR_SALE = { taxable: 4095.24, half: 102.38, gst: 204.76, total: 4300, cost: 3700 };
/** 25 June: one of them comes back. */
export const CN2 = { taxable: 2047.62, half: 51.19, gst: 102.38, total: 2150, cost: 1850 };

/** 24 June: to Meena, who has no GSTIN and pays by UPI. Cost: 10 × 1,850 + 30 × 82.45. */
export const INV3 = {
  rice: { qty: 10, taxable: 21_500, half: 537.5 },
  powder: { qty: 30, taxable: 2999.7, half: 269.97 }, // 9 % are 269.973
  taxable: 24_499.7,
  half: 807.47,
  gst: 1614.94,
  total: 26_114.64,
  cost: 20_973.5,
};

// What was spent

/** Two days and a half at 700. Payroll books no expense: the owner enters the wage there himself. */
export const WAGE = { earned: 1750, advance: 500, paid: 1250 };
/** Loose goods from the market are "Stock", which no profit subtracts. */
export const SPENT = { rent: 4000, fuel: 850.5, looseGoods: 600 };

// Profit and loss. Meena's imported bill is of 28 March, and so in none of these.

/** INV1 and the rent. The van: 15,000 × 21 ÷ 356. */
export const APRIL = { revenue: 17_541.51, gst: 1514.02, cost: 15_222.5, expense: 4000, wear: 884.83, net: -2565.82 };
/** CASH_SALE + INV2, and the wage. The van: 31 days. */
export const MAY = { revenue: 67_550.63, gst: 4905.42, cost: 58_241.35, expense: 1750, wear: 1306.18, net: 6253.1 };
/** UDHAR_SALE + INV3 − CN1 − CN2, and the fuel. The van: 30 days. */
export const JUNE = { revenue: 24_630.85, gst: 1372.36, cost: 21_174.5, expense: 850.5, wear: 1264.04, net: 1341.81 };
/** The three together. The van's 82 days are rounded once, which gives a paisa more than the months. */
export const QUARTER = {
  revenue: 109_722.99,
  gst: 7791.8,
  cost: 94_638.35,
  expense: 6600.5,
  wear: 3455.06,
  net: 5029.08,
};
/** What the analytics and the assistant call profit: 1,09,722.99 − 94,638.35 − 6,600.50, before the van's wear. */
export const TRADING_PROFIT = 8484.14;
/** 24 to 30 June: INV3 − CN2, less their cost of 19,123.50 and the fuel. The week before had 4,095.24 and 395.24. */
export const LAST_WEEK = { revenue: 22_452.08, profit: 2478.08, revenueUp: 448, profitUp: 527 };
/** The quarter's revenue and GST once more, by goods. */
export const BY_RATE = [
  // 12,642 + 2,047.62 + 53,750 + 4,095.24 + 21,500 − 2,047.62, and 632.10 + 102.38 + 2,687.50 + 204.76 + 1,075 − 102.38
  { rate: 5, taxable: 91_987.24, gst: 4599.36 },
  // 4,899.51 + 254.21 + 11,498.80 + 2,999.70 − 1,916.47, and 881.92 + 45.76 + 2,069.78 + 539.94 − 344.96
  { rate: 18, taxable: 17_735.75, gst: 3192.44 },
];

// Where things stand on 30 June

/** 12,500 of old + INV1 − 15,000 by UPI, which pay the old debt first. The cheque of 25,000 bounced. */
export const RANGOLI = { due: 16_555.53, ages: [0, 0, 16_555.53, 0] }; // INV1 is 61 days old
/** INV2 − 20,000 − CN1 − a cheque of 30,000, which counts though it has not cleared. */
export const SURAT = { due: 17_744.65, ages: [0, 17_744.65, 0, 0] };
/** The bill of March, 8,400, + UDHAR_SALE − CN2. */
export const MEENA = { due: 10_550, ages: [2150, 0, 0, 8400] };
export const TO_COLLECT = 44_850.18;

/** 20,000 of old + K101 − 30,000 paid with it − a cheque of 40,000 − DN1. */
export const OWED_TO_KESAR = 14_833.33;
/** With the van. */
export const TO_PAY = 132_833.33;

/** What was sold and stayed sold. */
export const SOLD = { rice: 6 + 1 + 25 + 2 - 1 + 10, powder: 50 + 3 + 120 - 20 + 30 };
export const STOCK = {
  rice: 40 + 20 - 6 - 1 - 25 - 2 - 2 - 10 + 1,
  powder: 200 + 307 - 50 - 3 - 120 + 20 - 30,
};
