import { describe, expect, it } from "vitest";
import { parseNum } from "@/documents/sheets/values";
import { normName, normPhone, parseBillDate, parseGstRate } from "./cells";
import { readParty } from "./records";

describe("a cell", () => {
  const DAY = "2026-10-05";
  it.each<[string, (text: string) => unknown, Record<string, unknown>]>([
    [
      "an amount",
      (text) => parseNum(text).n,
      {
        "12,500.00 Cr": -12500,
        "5,000 Dr.": 5000,
        "Dr 12,500.00": 12500,
        "Cr. 300": -300,
        "(1,200)": -1200,
        "(-)1200": -1200,
        "(-)5 cr": 5,
        "₹ 1,23,456.50": 123456.5,
        "Rs. .5": 0.5,
        "5 %": 5,
        "12,50": 12.5,
        "-1.250,5 kg": -1250.5,
        "12,50,000": 1250000,
        "0 Cr": 0,
        "-": undefined,
        "1,500/- Cr": -1500,
        "Rs. 45/- pc": 45,
        "1e3": undefined,
        "40.00/Kgs": 40,
        "1.5 lakh": undefined,
        "1.5 लाख": undefined,
        "45/किलो": 45,
      },
    ],
    [
      "a unit",
      (text) => parseNum(text).unit,
      {
        "120 Nos.": "pcs",
        "2.5Kgs": "kg",
        "४० किलो": "kg",
        "55.75 कि.ग्रा.": "kg",
        "55.75 \u095eुट": "ft",
        "3 Peti": "case",
        "20 Bags (500 Kgs)": "bag",
        "4 Tin": undefined,
        "1 constructor": undefined,
      },
    ],
    [
      "a phone",
      normPhone,
      {
        "+91 98765 43210": "9876543210",
        "0091 9876543210": "9876543210",
        "098765 43210": "9876543210",
        "9198765432": "9198765432",
        "011-23456789": "01123456789",
        "0836-2251190": "08362251190",
        "(080) 25671234": "08025671234",
        "+91 80 25671234": "08025671234",
        "+91-9876-543210": "9876543210",
        "0091 98765 43210": "9876543210",
        "98765.43210": "9876543210",
        "98765 43210 / 91234 56789": "9876543210",
        "12345": "",
      },
    ],
    [
      "a name",
      normName,
      {
        "Sri  Traders.": "sritraders",
        "Oil 1.5 L": "oil1.5l",
        "OIL 1.5 Ltr.": "oil1.5l",
        "Pipe 1/2, M/s": "pipe1/2ms",
        "चावल 5kg": "चावल5kg",
        "चीनी (५.५)": "चीनी५.५",
      },
    ],
    [
      "a GST rate",
      parseGstRate,
      {
        "IGST 18%": 18,
        "0.18": 18,
        "0.25": 0.25,
        "Nil rated": 0,
        "Tax free": 0,
        "Non-GST": 0,
        "2.5+2.5": 5,
        "2.5": undefined,
        "": undefined,
      },
    ],
    [
      "a date",
      parseBillDate,
      {
        "05-10-2026": DAY,
        "5/10/26": DAY,
        "5 Oct, 2026": DAY,
        "05-October-2026": DAY,
        "2026-10-05 00:00:00": DAY,
        "46300.75": DAY,
        "29.2.24": "2024-02-29",
        "31-02-2026": undefined,
        "5 Okt 26": undefined,
        "20000": undefined,
      },
    ],
  ])("is read as %s", (_, read, cases) => {
    expect(Object.fromEntries(Object.keys(cases).map((text) => [text, read(text)]))).toStrictEqual(cases);
  });
});

it.each([
  ["D", 500],
  ["Credit", -500],
  ["Cr.", -500],
])("a balance is on the side that a column beside it names as %s", (side, balance) => {
  const row = { row: 2, name: "Om", cells: ["Om", "500", side] };
  expect(readParty(row, "parties", { name: 0, balance: 1, side: 2 }, []).balance).toBe(balance);
});
