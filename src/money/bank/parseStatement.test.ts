import { expect, it, vi } from "vitest";
import { parseStatement, readStatement } from "./parseStatement";
import { readDate } from "./statementFields";

const amounts = (...lines: string[]) => parseStatement(lines.join("\n")).rows.map(({ amount }) => amount);

it("reads a statement between the bank's preamble and its footer", () => {
  const file = [
    "\uFEFFAccount of Navrangi Traders",
    "Date of statement,31/03/24",
    "  ",
    "Date,Narration,Chq./Ref.No.,Value Dt,Withdrawal Amt.,Deposit Amt.,Closing Balance",
    "01/03/24,Opening balance,,,,,9000",
    '05/03/24, "UPI, ""Sri"" Traders" ,0004512,06/03/24,0.00,"1,250.50",10250.50',
    "06/03/24,Rent,,06/03/24,500",
    "07/03/24,Reversal,,,-,(75.255)",
    "31/02/24,No such day,,,,1",
    "Total,,,,500,1325.76",
  ];
  expect(parseStatement(file.join("\r\n"))).toEqual({
    rows: [
      { date: "2024-03-05", text: 'UPI, "Sri" Traders', ref: "0004512", amount: 1250.5 },
      { date: "2024-03-06", text: "Rent", ref: "", amount: -500 },
      { date: "2024-03-07", text: "Reversal", ref: "", amount: 75.26 },
    ],
  });
});

it("loses no transaction to a stray quote or to a narration of several lines", () => {
  const file = [
    "Date,Narration,Withdrawal,Deposit",
    '01/03/24,12" PIPE,"1,500.00",',
    '02/03/24,"PIPE,20,',
    '03/03/24,"UPI',
    'from ""Sri"", Wai",,30',
    '04/03/24,"4"" ROD",40,',
    '05/03/24,"CHQ,50,',
    "Total,,1610,30",
  ];
  expect(parseStatement(file.join("\n")).rows.map(({ text, amount }) => [text, amount])).toEqual([
    ['12" PIPE', -1500],
    ["PIPE", -20],
    ['UPI from "Sri", Wai', 30],
    ['4" ROD', -40],
    ["CHQ", -50],
  ]);
});

it("takes the day of the transaction and the sign from a Cr/Dr column, also between tabs", () => {
  const file = [
    "Value Date\tTxn Date\tDescription\tBalance Amount\tAmount\tCr/Dr",
    "09/03/24\t05/03/24\tRent, March\t1\t500\tDr",
    "09/03/24\t06/03/24\tUPI\t1\t-20 Dr\tCR",
  ];
  expect(parseStatement(file.join("\n")).rows).toEqual([
    { date: "2024-03-05", text: "Rent, March", ref: "", amount: -500 },
    { date: "2024-03-06", text: "UPI", ref: "", amount: 20 },
  ]);
});

it("knows the column of the sign also with blanks around its stroke", () => {
  expect(amounts("Date,Amount,Dr / Cr,Balance,Dr / Cr", "5.3.2024,500,DR,1,CR", "6.3.2024,20,CR,1,CR")).toEqual([
    -500, 20,
  ]);
});

it.each([
  ["1,250.00 Cr", [1250]],
  ["500.00 DR.", [-500]],
  ["(500.00)", [-500]],
  ["500.00-", [-500]],
  ["-₹ 12.5", [-12.5]],
  ["Rs. 1,00,000", [100_000]],
  ["INR 7", [7]],
  ["१,२५०.५० Dr", [-1250.5]],
  ...["", "-", "0.004", "n/a", "Infinity", "1e308"].map((text): [string, number[]] => [text, []]),
])("reads the amount %j as %j", (text, read) => {
  expect(amounts("Posting date,Amount", `5.3.2024,"${text}"`)).toEqual(read);
});

it("reads a date in the forms that banks use, and no other", () => {
  const forms = [
    "05/03/24",
    "5.3.2024",
    "05-MAR-24",
    "5 March, 2024",
    "2024-3-5T09:00",
    "०५/०३/२४",
    "05/03/2024  10:41:07",
  ];
  expect(forms.map(readDate)).toEqual(forms.map(() => "2024-03-05"));
  expect(readDate("05 OCT 2024 9:15")).toBe("2024-10-05");
  expect(["29/02/2023", "01/13/24", "01/00/24", "5 Mai 2024", "5/3/202", "2024/03/05"].filter(readDate)).toEqual([]);
});

it("looks for the header in the first 40 lines", () => {
  const below = (count: number) => `${"Preamble\n\n".repeat(count)}Date,Credit\n5/3/24,1`;
  expect(amounts(below(39))).toEqual([1]);
  expect(parseStatement(below(40)).error).toMatch(/^Could not find the header row/);
});

it.each([
  ["Date,Balance amount\n5/3/24,1", "The file has no Date or amount columns this app can read."],
  ["Date,Debit\nTotal,1", "No transactions found under the header row."],
])("says why %j is no statement", (text, error) => {
  expect(parseStatement(text)).toEqual({ rows: [], error });
});

it("refuses spreadsheets and huge files unread, and says when the device cannot read one", async () => {
  const text = vi.fn<() => Promise<string>>().mockRejectedValue(new Error("NotReadableError"));
  const errorOf = async (name: string, size: number) => (await readStatement({ name, size, text })).error;

  for (const name of ["march.XLS", "march.xlsx", "march.pdf"])
    expect(await errorOf(name, 1)).toMatch(/^This needs a CSV file\./);
  expect(await errorOf("march.csv", 10_485_761)).toBe("This file is too large. Download a shorter period.");
  expect(text).not.toHaveBeenCalled();
  expect(await errorOf("march.csv", 10_485_760)).toBe("Could not read this file.");
});
