import { expect, it } from "vitest";
import { byMonth, byQuarter, recentYears, tdsCsv } from "./tdsYear";

const row = (date: string, amount: number) => ({
  date,
  party: "Sri Traders",
  partyId: "sri",
  section: "194Q",
  amount,
});
const rows = [row("2025-05-05", 0.1), row("2025-05-06", 0.2), row("2025-12-20", 50), row("2026-03-15", 1200)];

it("turns to a new year on the first of April", () => {
  expect(recentYears("2026-03-31")).toEqual(["2025-26", "2024-25", "2023-24"]);
  expect(recentYears("2026-04-01")).toEqual(["2026-27", "2025-26", "2024-25"]);
});

it("heads each quarter and each month with its total", () => {
  const [may5, may6, december, march] = rows;
  expect(byQuarter(rows)).toEqual([
    { title: "Q1 · ₹0.30" },
    may5,
    may6,
    { title: "Q3 · ₹50" },
    december,
    { title: "Q4 · ₹1,200" },
    march,
  ]);
  expect(byMonth([december, march])).toEqual([
    { title: "Dec 2025 · ₹50", depositBy: "2026-01-07" },
    december,
    { title: "Mar 2026 · ₹1,200", depositBy: "2026-04-30" },
    march,
  ]);
});

it("writes both directions into one file for the accountant", () => {
  expect(tdsCsv("2025-26", "Navrangi Traders", [rows[0]], [rows[3]]).split("\n")).toEqual([
    '"TDS 2025-26","Navrangi Traders"',
    '"Type","Date","Party","Section","Amount","Quarter","Deposit by"',
    '"Deducted by customer","2025-05-05","Sri Traders","194Q","0.1","Q1",""',
    '"Deducted by us","2026-03-15","Sri Traders","194Q","1200","Q4","2026-04-30"',
  ]);
});
