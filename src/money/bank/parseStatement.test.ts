/*
 * Runs small statements, each written out as text, through `parseStatement`, and at the end
 * through `readStatement` as files of bytes. The early tests compare dates, narrations, signed
 * amounts and references by way of `linesOf`. Those on balances and sides go through `provenIn`,
 * which shows an unproven side as a question mark and puts any doubt behind the amounts. The rest
 * is about questions to the owner, the order of day and month, the search for a heading and the
 * messages of refusal. Only the test of dates sets the clock.
 */
import { expect, it, vi } from "vitest";
import { parseStatement, readStatement, type Statement } from "./parseStatement";

/**
 * Keeps nothing but four values of each row: an error, doubt, note, question or `isUnsure` does
 * not show here, and a refused file gives an empty list. It joins with CRLF, while most tests that
 * call the parser themselves join with a bare line feed.
 */
const linesOf = (...file: string[]) =>
  parseStatement(file.join("\r\n")).rows.map(({ date, text, amount, ref }) => [date, text, amount, ref]);

/** In each a shop gets a cheque of 1,25,000 on 5 March 2026, and pays a rent of 40,000 on the 16th. */
const LAYOUTS: [bank: string, ref: string, file: string[]][] = [
  [
    "State Bank of India, tabs in a file called .xls",
    "004512",
    [
      "Account Name\t:\tNavrangi Traders",
      "Date\t:\t1 Apr 2026",
      "Balance as on 1 Mar 2026\t:\t1,00,00,000.00",
      "",
      "Txn Date\tValue Date\tDescription\tRef No./Cheque No.\t        Debit\tCredit\tBalance",
      "5 Mar 2026\t5 Mar 2026\tCLG, Sri, Pune\t004512\t \t1,25,000.00\t1,01,25,000.00",
      "16 Mar 2026\t16 Mar 2026\tRent, March\t \t40,000.00\t \t1,00,85,000.00",
      "**This is a computer generated statement and does not require a signature",
    ],
  ],
  [
    "HDFC",
    "0000000000004512",
    [
      "Date,Narration,Chq./Ref.No.,Value Dt,Withdrawal Amt.,Deposit Amt.,Closing Balance",
      "********,********,********,********,********,********,********",
      "05/03/26,CLG,0000000000004512,05/03/26,,125000.00,225000.00",
      "16/03/26,Rent,0000000000000000,16/03/26,40000.00,,185000.00",
      "STATEMENT SUMMARY  :-",
      "Opening Balance,Dr Count,Cr Count,Debits,Credits,Closing Bal",
      "45000.00,1,1,40000.00,125000.00,185000.00",
    ],
  ],
  [
    "HDFC, padded with blanks",
    "0000000000004512",
    [
      "  Date     ,Narration        ,Value Dat,Debit Amount       ,Credit Amount      ,Chq/Ref Number   ,Closing Balance",
      " 05/03/26  ,CLG              ,05/03/26 ,          0.00     ,     125000.00     ,0000000000004512 ,  225000.00  ",
      " 16/03/26  ,Rent             ,16/03/26 ,      40000.00     ,          0.00     ,                 ,  185000.00  ",
    ],
  ],
  [
    "ICICI",
    "004512",
    [
      'Transaction Period,"From 01/03/2026, To 31/03/2026"',
      "S No.,Value Date,Transaction Date,Cheque Number,Transaction Remarks,Withdrawal Amount (INR ),Deposit Amount (INR ),Balance (INR )",
      '1,07/03/2026,05/03/2026,004512,CLG,0.0,"1,25,000.00","2,25,000.00"',
      '2,16/03/2026,16/03/2026,-,Rent,"40,000.00",0.0,"1,85,000.00"',
      "Legends Used in Account Statement",
    ],
  ],
  [
    "Axis, with a comma in a narration",
    "4512",
    [
      "Statement of Account No - 000000000000 for the period (From : 01-03-2026 To : 31-03-2026)",
      "Tran Date,CHQNO,PARTICULARS,DR,CR,BAL,SOL",
      ",,OPENING BALANCE,,,100000.00,",
      "05-03-2026,4512,CLG, ,125000.00,225000.00,14",
      "16-03-2026,-,Rent, March,40000.00, ,185000.00,14",
      ",,TRANSACTION TOTAL,40000.00,125000.00,,",
    ],
  ],
  [
    "Kotak, one signed column",
    "4512",
    [
      "#,TRANSACTION DATE,VALUE DATE,TRANSACTION DETAILS,CHQ / REF NO.,DEBIT/CREDIT(₹),BALANCE(₹)",
      '1,05 Mar 2026,05 Mar 2026,CLG,4512,"1,25,000.00","2,25,000.00"',
      '2,16 Mar 2026,16 Mar 2026,Rent,,"-40,000.00","1,85,000.00"',
    ],
  ],
  [
    "Kotak, one column with its side behind the amount",
    "4512",
    [
      "Date,Narration,Chq/Ref No,Withdrawal (Dr)/ Deposit (Cr),Balance",
      '05-03-2026,CLG,4512,"1,25,000.00(Cr)","2,25,000.00(Cr)"',
      '16-03-2026,Rent,,"40,000.00 (Dr)","1,85,000.00(Cr)"',
    ],
  ],
  [
    "Kotak, a side for the amount and one for the balance",
    "4512",
    [
      "Sl. No.,Transaction Date,Value Date,Description,Chq / Ref No.,Amount,Dr / Cr,Balance,Dr / Cr",
      '1,05-03-2026 10:41:07,05-03-2026,CLG,4512,"1,25,000.00",CR,"25,000.00",CR',
      '2,16-03-2026 18:02:11,16-03-2026,Rent,,"40,000.00",DR,"15,000.00",DR',
    ],
  ],
  [
    "Punjab National",
    "4512",
    [
      "Txn No.,Txn Date,Description,Branch Name,Cheque No.,Dr Amount,Cr Amount,Balance,Value Date",
      'S1,05/03/2026,CLG,PUNE,4512,,"1,25,000.00","2,25,000.00 Cr.",05/03/2026',
      'S2,16/03/2026,Rent,PUNE,,"40,000.00",,"1,85,000.00 Cr.",16/03/2026',
    ],
  ],
  [
    "Bank of Baroda",
    "4512",
    [
      "Branch Name: PUNE,,,,MICR Code:,411012002,",
      "TRAN DATE,VALUE DATE,NARRATION,CHQ.NO.,WITHDRAWAL(DR),DEPOSIT(CR),BALANCE(INR)",
      '05/03/2026,05/03/2026,CLG,4512,,"1,25,000.00","2,25,000.00Cr"',
      '16/03/2026,16/03/2026,Rent,,"40,000.00",,"1,85,000.00Cr"',
    ],
  ],
  [
    "Canara, every value in a formula",
    "000004512",
    [
      ",,Current & Saving Account Statement",
      'Opening Balance,"Rs.1,00,000.00"',
      "Txn Date,Value Date,Cheque No.,Description,Branch Code,Debit,Credit,Balance,",
      '="05-03-2026 10:04:23",="05 Mar 2026",="000004512","CLG","33",,="1,25,000.00","2,25,000.00",',
      '="16-03-2026 14:30:00",="16 Mar 2026",=" ","Rent","33",="40,000.00",,"1,85,000.00",',
    ],
  ],
  [
    "Union",
    "",
    [
      "Tran Id,Tran Date,Remarks,Amount (Rs.),Balance (Rs.)",
      'S10,05/03/2026,CLG,"1,25,000.00 (Cr)","2,25,000.00 (Cr)"',
      'S11,16/03/2026,Rent,"40,000.00 (Dr)","1,85,000.00 (Cr)"',
    ],
  ],
  [
    "IDFC First",
    "4512",
    [
      "STATEMENT OF ACCOUNT,,,,,,",
      "Transaction Date,Value Date,Particulars,Cheque No.,Debit,Credit,Balance",
      '05-Mar-2026,05-Mar-2026,CLG,4512,,"1,25,000.00","2,25,000.00"',
      '16-Mar-2026,16-Mar-2026,Rent,,"40,000.00",,"1,85,000.00"',
    ],
  ],
  [
    "Yes",
    "4512",
    [
      "Transaction Date,Value Date,Cheque No/Reference No,Description,Withdrawals,Deposits,Running Balance",
      "2026-03-05,2026-03-05,4512,CLG,,125000.00,225000.00",
      "2026-03-16,2026-03-16,,Rent,40000.00,,185000.00",
    ],
  ],
  [
    "IndusInd",
    "4512",
    [
      "Date,Particulars,Chq./Ref.No.,Withdrawl,Deposit,Balance",
      "05 Mar 2026,CLG,4512,,125000.00,225000.00",
      "16 Mar 2026,Rent,,40000.00,,185000.00",
    ],
  ],
  [
    "a cooperative bank, with the date of the cheque before its number",
    "4512",
    [
      "Val Date,Post Date,Particulars,Chq Date,Chq No,Debit,Credit,Balance",
      "07/03/2026,05/03/2026,CLG,02/03/2026,4512,,125000.00,225000.00",
      "16/03/2026,16/03/2026,Rent,,,40000.00,,185000.00",
    ],
  ],
  [
    "Federal, whose last column belongs to the balance",
    "4512",
    [
      "Date,Value Date,Particulars,Tran Type,Tran ID,Cheque Details,Withdrawals,Deposits,Balance,Dr/Cr",
      "05-03-2026,05-03-2026,CLG,CLG,S10,4512,,125000.00,25000.00,Cr",
      "16-03-2026,16-03-2026,Rent,TFR,S11,,40000.00,,15000.00,Dr",
    ],
  ],
  [
    "IDBI, with the side before the amount",
    "4512",
    [
      "Srl,Txn Date,Value Date,Description,Cheque No,CR/DR,CCY,Amount (INR),Balance (INR)",
      "1,05/03/2026 13:59:30,05/03/2026,CLG,4512,Cr.,INR,125000,225000",
      "2,16/03/2026 15:54:54,16/03/2026,Rent, ,Dr.,INR,40000,185000",
    ],
  ],
  [
    "Standard Chartered, whose narration is called otherwise, behind tabs",
    "",
    [
      "\tDate,Transaction,Currency,Deposit,Withdrawal,Running Balance",
      '\t\t05/03/2026,CLG DEPOSIT SRI,INR,"1,25,000.00",,"2,25,000.00 CR"',
      '\t\t16/03/2026,Rent for March,INR,,"40,000.00","1,85,000.00 CR"',
    ],
  ],
  [
    "DBS, whose narration is called a reference",
    "",
    [
      "Transaction Date,Value Date,Reference,Branch,Debit,Credit,Running Balance",
      "05-Mar-2026,05-Mar-2026,CLG SRI TRADERS,PUNE,,125000.00,225000.00",
      "16-Mar-2026,16-Mar-2026,Rent,PUNE,40000.00,,185000.00",
    ],
  ],
  [
    "DBS for companies, with two descriptions",
    "",
    [
      "Date,Value Date,Transaction Description 1,Transaction Description 2,Debit,Credit,Running Balance",
      "05-Mar-2026,05-Mar-2026,Transfer,CLG SRI TRADERS,,125000.00,225000.00",
      "16-Mar-2026,16-Mar-2026,Transfer,Rent,40000.00,,185000.00",
    ],
  ],
  [
    "Union Bank, with the cheque behind a number for transfers",
    "004512",
    [
      "Date,Remarks,Tran Id-1,UTR Number,Instr. ID,Withdrawals,Deposits,Balance",
      "05-03-2026,CLG,S41234,,004512,,125000.00,225000.00",
      "16-03-2026,Rent,S41235,,,40000.00,,185000.00",
    ],
  ],
  [
    "an app for payments, with the month before the day",
    "",
    [
      "Date,Transaction ID,Details,Type,Amount",
      '"March05, 2026",T26,CLG,CREDIT,"₹1,25,000"',
      '"Mar 16, 2026",T27,Rent,DEBIT,"₹40,000"',
    ],
  ],
  [
    "Indian Overseas, with the value date behind the date",
    "4512",
    [
      "DATE (VALUE DATE),PARTICULARS,REF NO/CHEQUE NO,TRANSACTION TYPE,DEBIT (Rs.),CREDIT (Rs.),BALANCE (Rs.)",
      "05-Mar-26 (07-Mar-26),CLG SRI,4512,Transfer,-,125000.00,225000.00",
      "16-Mar-26 (16-Mar-26),Rent,,Transfer,40000.00,-,185000.00",
    ],
  ],
  [
    "HSBC, with a balance of the account before that of the line",
    "4512",
    [
      "Account name,Closing ledger balance,Narrative,Cheque no,Value date,Credit amount,Debit amount,Balance",
      "NAVRANGI,185000,CLG,4512,05/03/2026,125000.00,,225000",
      "NAVRANGI,185000,Rent,,16/03/2026,,-40000.00,185000",
    ],
  ],
];

// The name of the bank serves only for the title. Each layout is parsed twice, once with either
// kind of line ending.
it.each(LAYOUTS)("reads a statement of %s, and asks nothing", (_, ref, file) => {
  // Asked for separately, since `linesOf` drops the question. One here would mean that the signs,
  // balances or columns of a layout no longer prove its sides.
  expect(parseStatement(file.join("\n")).question).toBeUndefined();
  // Opening balances, totals, legends and summaries would land in `others` if they were taken for
  // transactions, so that list has to stay empty.
  const [cheque, rent, ...others] = linesOf(...file);
  // The day is that of the transaction wherever a layout has others too: ICICI has a value date of
  // 7 March, and the cooperative bank also a cheque dated 2 March. The reference must come out as
  // the file writes it, with its leading zeros. The narration is only matched, as some layouts
  // have more words around “CLG”.
  expect(cheque).toEqual(["2026-03-05", expect.stringMatching(/\bCLG/), 125_000, ref]);
  // Rent has no cheque, and banks write that as nothing, a dash or a row of zeros, so the pattern
  // takes all three. The amount is negative whether the file has a debit column, a minus or a
  // “Dr”, and also for HSBC, which has a minus within its debit column.
  expect(rent).toEqual(["2026-03-16", expect.stringMatching(/\bRent/), -40_000, expect.stringMatching(/^[-0]*$/)]);
  expect(others).toEqual([]);
});

// The first string is the heading without its date, and the title shows only that. The columns
// “Transaction” and “Type” are in it because such a heading is the narration in one file and a
// mere kind of transfer in another: “Transaction” has to win over “Remark”, but “Type” must lose
// to “Narration”.
it.each([
  ["Narration,Debit,Credit,Balance,Remark", "CLG SRI,,900,1900,His first cheque", "CLG,,400,2300,Bill 221"],
  ["Transaction,Debit,Credit,Balance,Remark", "CLG SRI,,900,1900,His first cheque", "CLG,,400,2300,Bill 221"],
  ["Remark,Narration,Debit,Credit,Balance", "His first cheque,CLG SRI,,900,1900", "Bill 221,CLG,,400,2300"],
  ["Type,Debit,Credit,Balance,Narration", "TRF,,900,1900,CLG SRI", "TRF,,400,2300,CLG"],
])("takes for the narration what the bank wrote, and no notes of one's own: %s", (heading, ...rows) => {
  // The 15th can be no month, so the order of day and month is settled and the cases differ in
  // nothing but their columns.
  const file = [`Date,${heading}`, ...rows.map((row) => `15/3/24,${row}`)];
  expect(linesOf(...file).map(([, text]) => text)).toEqual(["CLG SRI", "CLG"]);
});

// Each line breaks the quoting in its own way: a quote for inches within a cell, one that opens
// and never closes, a quoted cell over two lines, and doubled quotes. An unclosed quote must not
// swallow the lines below it.
it("loses no transaction to a stray quote or to a narration of several lines", () => {
  // The total shows what has to survive: 1500 + 20 + 40 + 50 = 1610 went out and 30 came in. The
  // deposit of 1 is not in it, because 31 February is no day and its line is dropped like the
  // total itself.
  const file = [
    "Date,Narration,Withdrawal,Deposit",
    '01/03/24,12" PIPE,"1,500.00",',
    '02/03/24,"PIPE,20,',
    '03/03/24, "UPI',
    'from ""Sri"", Wai" ,,30',
    '04/03/24,"4"" ROD",40,',
    '05/03/24,"CHQ,50,',
    "31/02/24,No such day,,1",
    "Total,,1610,30",
  ];
  // The line break within the quoted narration becomes a single blank, and the doubled quotes
  // become single ones.
  expect(linesOf(...file).map(([, text, amount]) => [text, amount])).toEqual([
    ['12" PIPE', -1500],
    ["PIPE", -20],
    ['UPI from "Sri", Wai', 30],
    ['4" ROD', -40],
    ["CHQ", -50],
  ]);
});

// The lists hold one amount, or none where no row may result. Text that is no number, an infinite
// or huge value, and anything below a paisa give no row instead of one with 0. So 0.004 vanishes,
// and 500.255 in brackets, which mean a minus, is read as -500.25.
it.each([
  ["1,250.00 Cr", [1250]],
  ["500.00 DR.", [-500]],
  ["-500.00 (Dr)", [-500]],
  ["(500.255)", [-500.25]],
  ["500.00-", [-500]],
  ["-₹ 12.5", [-12.5]],
  ["−12.5", [-12.5]],
  ["+ Rs.20", [20]],
  ["Rs. 1,00,000", [100_000]],
  ["INR 7", [7]],
  ["१,२५०.५० Dr", [-1250.5]],
  ...["", "-", "0.004", "n/a", "Infinity", "1e308"].map((text): [string, number[]] => [text, []]),
])("reads the amount %j as %j", (text, read) => {
  // The quotes keep “1,00,000” in one cell. As `linesOf` drops `isUnsure`, a bare “INR 7” shows as
  // 7 even if its side is not proven: `lineOf` puts the size where the amount is 0.
  expect(linesOf("Posting date,Amount", `5.3.2024,"${text}"`).map(([, , amount]) => amount)).toEqual(read);
});

it("puts together what was cut at its own commas, and lets no comma at the end of a line move anything", () => {
  // Five columns, but each of the two lines below falls into nine cells when it is cut at every
  // comma.
  const heading = "Date,Narration,Withdrawal,Deposit,Balance";
  expect(linesOf(heading, "5/3/24,CLG,,1,25,000.00,2,25,000.00", "6/3/24,Rent, March,40,000.00,,1,85,000.00")).toEqual([
    ["2024-03-05", "CLG", 125_000, ""],
    ["2024-03-06", "Rent, March", -40_000, ""],
  ]);
  // The comma at the end makes six cells under five headings. If they were counted from the right,
  // 500 would slip into the withdrawals and 900 into the deposits.
  expect(linesOf(heading, "5/3/24,CLG,,500.00,900.00,")).toEqual([["2024-03-05", "CLG", 500, ""]]);
});

// Heading and lines are apart only to be read more easily; the test joins them again. Whatever the
// form, each file says that 900 came in and 400 went out.
it.each([
  [
    "a heading over two lines",
    ["Txn,Value,Particulars,Withdrawal,Deposit,Balance", "Date,Date,,Amount (Rs),Amount (Rs),(Rs)"],
    ["5/3/24,5/3/24,CLG,,900.00,1", "6/3/24,6/3/24,Rent,400.00,,1"],
  ],
  [
    "one amount over debit and credit",
    ["Date,Particulars,Amount (INR),,Balance", ",,Debit,Credit,"],
    ["5/3/24,CLG,,900.00,1", "6/3/24,Rent,400.00,,1"],
  ],
  [
    "a web page with merged headings",
    ["<table><tr><th rowspan=2>Date<th rowspan='2'>Particulars<th colspan=\"2\">Amount<th rowspan=2>Balance"],
    ["<tr><th>Debit<th>Credit<tr><td>5/3/24<td>CLG<td><td>900<td>1<tr><td>6/3/24<td>Rent<td>400<td><td>1</table>"],
  ],
  [
    "the side of the amount, and not that of the balance before it",
    ["Date,Info,Balance,Dr/Cr,Amount,Type"],
    ["5/3/24,CLG,1900,Cr,900,Credited", "16/3/24,Rent,1500,Cr,400,Debited"],
  ],
  ["headings in Hindi", ["दिनांक,विवरण,नामे,जमा,शेष"], ["13/3/24,CLG,,900.00,1900.00", "14/3/24,Rent,400.00,,1500.00"]],
  [
    "headings in Marathi",
    ["तारीख,तपशील,नावे,जमा,शिल्लक"],
    ["13/3/24,CLG,,900.00,1900.00", "14/3/24,Rent,400.00,,1500.00"],
  ],
  [
    "semicolons around amounts with commas",
    ["Date;Particulars;Amount;Balance", ";B/F;;1,000.00 Cr"],
    ["5/3/24;CLG;900.00 Cr;1,900.00 Cr", "6/3/24;Rent;400.00 Dr;1,500.00 Cr"],
  ],
  [
    "a minus before every withdrawal",
    ["Date,Particulars,Debit,Credit"],
    ["05Mar2024 (10:04),CLG,,900.00", "5-MAR-24 10.04.00 PM,Rent,-400.00,"],
  ],
])("reads %s", (_, top, below) => {
  // In the last case the only withdrawal has a minus. As no withdrawal there is without one, it is
  // the bank's way of writing them, and the amount stays -400.
  expect(linesOf(...top, ...below).map(([, , amount]) => amount)).toEqual([900, -400]);
});

it("takes an amount with a minus among others without for one that was taken back", () => {
  // Both columns hold amounts with and without a minus, so here the minus turns the side around: a
  // debit of -400 gives money back and is read as 400, a credit of -900 takes it away and is read
  // as -900.
  const rows = ["5/3/24,Rent,400,", "6/3/24,Rent,-400,", "7/3/24,CLG,,900", "8/3/24,CLG,,-900"];
  expect(linesOf("Date,Info,Debit,Credit", ...rows).map(([, , amount]) => amount)).toEqual([-400, 400, 900, -900]);
});

/** What is read of a file, with a question mark where nothing proves the side, and what it holds of doubt. */
const provenOf = ({ rows, doubt }: Statement) => [
  ...rows.map(({ amount, isUnsure }) => (isUnsure ? "?" : amount)),
  ...(doubt ? [doubt] : []),
];
/**
 * The doubt comes last in the list, so a case that expects amounts alone also fails when a doubt
 * turns up.
 */
const provenIn = (...file: string[]) => provenOf(parseStatement(file.join("\n")));

/**
 * Each amount has its side by its column, so the balance serves to check the lines and to tell
 * which of them the bank counted.
 */
const SIDED = "Date,Info,Debit,Credit,Balance";
/**
 * The amount has no side here, so it takes words beside it or the steps of the balance to find
 * one.
 */
const SIDELESS = "Date,Info,Amount,Balance";
/**
 * Adds up from the balance brought forward: 1000 + 900 = 1900, and 1900 - 400 = 1500. Cases append
 * lines to it or take its lines by their place, 2 for the deposit and 3 for the rent, so a new
 * line in front would change them.
 */
const HELD = [SIDED, ",B/F,,,1000", "5/3/26,CLG,,900,1900", "16/3/26,RENT,400,,1500"];
/**
 * Repeats the whole sentence of `breakAt`. `line` is the day as `fmtDate` writes it and the
 * narration, with a comma between them.
 */
const breaksAt = (line: string) => `From here on the balance does not add up: ${line}.`;

// A line without a balance counts only if a later balance needs it: 1500 - 70 + 20 = 1450 keeps
// the 70, while cheques listed below the last balance are left out with a note. An owed balance
// grows with withdrawals: 4100 + 400 = 4500. Where no reading fits, the rows stay and a doubt
// names the line: after 1500 a deposit of 50 gives 1550 and not 7000, and in the overlapping
// downloads 1500 + 900 is not 1900.
it.each<[string, string[], (number | string)[], note?: string]>([
  ["a balance", HELD, [900, -400]],
  ["the newest line first", [SIDED, "16/3/26,RENT,400,,1500", "5/3/26,CLG,,900,1900", ",B/F,,,1000"], [-400, 900]],
  ["a balance that is owed", [SIDED, "5/3/26,CLG,,900,4100", "16/3/26,RENT,400,,4500"], [900, -400]],
  ["each day written once", [SIDED, "15/3/26,CLG,,900,1900", ",RENT,400,,1500", ",Total,400,900,"], [900, -400]],
  ["the newest line first and each day written once", [SIDED, "16/3/26,RENT,400,,1500", ",CLG,,900,1900"], [-400, 900]],
  ["a balance for each day", [SIDED, "14/3/26,UPI,,20,920", "15/3/26,CLG,,900,", "15/3/26,A,9,,1811"], [20, 900, -9]],
  [
    "sums on each page",
    [...HELD, ",Page Total,400,900,500", ",C/F,,,1500", SIDED, "17/3/26,A,9,,1491"],
    [900, -400, -9],
  ],
  ["a dated sum at its end", [...HELD, "31/3/26,Total,400,900,1500"], [900, -400]],
  ["a line of one's own", HELD.toSpliced(3, 0, "6/3/26,CHEQUE TO COME,,70,?"), [900, -400], "1 line that"],
  ["cheques listed below", [...HELD, "20/3/26,SRI,70,,", "21/3/26,ANAND,30,,"], [900, -400], "2 lines that"],
  ["a list under its own heading", [...HELD, "Date,Party,Paid", "20/3/26,SRI,70"], [900, -400], "1 line under another"],
  ["what the balance needs", [...HELD, "17/3/26,A,70,,", "18/3/26,B,,20,1450"], [900, -400, -70, 20]],
  ["a gap", [...HELD, "17/3/26,UPI,,50,7000"], [900, -400, 50, breaksAt("17 Mar 2026, UPI")]],
  [
    "an amount in a column that it does not know",
    ["Date,Info,Debit,Credit,Lodged,Balance", "5/3/26,CASH,,900,,1900", "16/3/26,CLG,,,400,2300"],
    [900, breaksAt("16 Mar 2026, CLG")],
  ],
  ["two downloads that overlap", [...HELD, HELD[2], HELD[3]], [900, -400, 900, -400, breaksAt("5 Mar 2026, CLG")]],
  [
    "an amount that Excel hid",
    ["Date,Info,Debit,Credit", "15/3/26,CLG,,900", "16/3/26,RENT,########,"],
    [900, "Excel hid some dates or amounts behind “####”. Make the columns wider and save the file again."],
  ],
])("reads a file with %s, and says what its balance does not count", (_, file, read, left) => {
  // `provenIn` does not show the note, so the file is parsed once more for it.
  const { note } = parseStatement(file.join("\n"));
  // Without a fourth value the note has to be undefined, so nothing may be left out in silence or
  // noted without need. In each case with a note the first line left out is one of ₹70, which
  // shows that the right line was dropped.
  expect([provenIn(...file), note]).toEqual([read, left && expect.stringMatching(`^Left out: ${left}.* is ₹70 on `)]);
});

// A balance proves a side only with another before it. For 900 and then 1900 the account may have
// held 1000 or 2800, so the oldest line stays unsure; from 1900 to 1500 the 400 surely went out.
// With 5000 owed brought forward, the first line is proven too. Written words prevail: read
// downwards, 1500, 1000, 500 look like withdrawals, but the same balances fit deposits with the
// newest line first.
it.each<[string, string[], (number | string)[]]>([
  ["its own words", ["Date,Info,Type,Amount", "5/3/26,A,Credited,900", "6/3/26,B,Debited,400"], [900, -400]],
  ["other words", ["Date,Info,Amount,Type", "5/3/26,A,900,Received", "6/3/26,B,400,Paid"], [900, -400]],
  [
    "the words, also against the balance",
    ["Date,Info,Type,Amount,Balance", "5/3/26,A,CR,500,1500", "5/3/26,B,CR,500,1000", "5/3/26,C,CR,500,500"],
    [500, 500, 500],
  ],
  [
    "the balance, but for the oldest line",
    [SIDELESS, "5/3/26,CLG,900,1900 Cr", "6/3/26,RENT,400,1500 Cr", "7/3/26,UPI,50,1550 Cr"],
    ["?", -400, 50],
  ],
  [
    "the balance of an overdrawn account",
    [SIDELESS, ",B/F,,5000 Dr", "5/3/26,CLG,900,4100 Dr", "6/3/26,RENT,400,4500 Dr"],
    [900, -400],
  ],
  [
    "the balance with a side of its own",
    [`${SIDELESS},Dr/Cr`, "5/3/26,CLG,900,1900,Cr", "6/3/26,RENT,400,1500,Cr", "7/3/26,UPI,50,1550,Cr"],
    ["?", -400, 50],
  ],
])("takes the sides of one column of amounts from %s", (_, file, read) => {
  // A line without a proven side raises no question by itself. As long as the readings do not
  // contradict each other on a line, it is only marked as unsure.
  expect([provenIn(...file), parseStatement(file.join("\n")).question]).toEqual([read, undefined]);
});

/**
 * Matches just the end, because the sentence that nothing shows the sides stands before it.
 */
const ALL_IN = /Did all of it come in\?$/;

// “No” to whether all came in does not mean that all went out, so those rows become unsure instead
// of negative. In the last case one answer settles two lines: from 4100 to 4500 the 400 came in if
// the balance is held and went out if it is owed, and the 50 then goes the other way. The 900 has
// no balance before it and is unsure under both answers.
it.each<[string, string[], RegExp, yes: (number | string)[], no: (number | string)[]]>([
  ["without any", ["Date,Info,Amount", "5/3/26,A,900", "16/3/26,B,400"], ALL_IN, [900, 400], ["?", "?"]],
  ["on some lines only", ["Date,Info,Amount", "5/3/26,A,900 Cr", "16/3/26,B,400"], ALL_IN, [900, 400], ["?", "?"]],
  [
    "in a balance that may be owed",
    [SIDELESS, "5/3/26,CLG,900,4100", "16/3/26,RENT,400,4500", "17/3/26,UPI,50,4450"],
    /Did the ₹400 of “RENT” come in\?$/,
    ["?", 400, -50],
    ["?", -400, 50],
  ],
])("asks for the sides that nothing in the file shows, %s", (_, file, text, yes, no) => {
  const { question } = parseStatement(file.join("\n"));
  // Fails for a missing question, so the next line may take it that there is one.
  expect(question?.text).toMatch(text);
  // Both answers are complete statements, worked out beforehand, so no answer needs a second
  // parse.
  expect([question!.yes, question!.no].map(provenOf)).toEqual([yes, no]);
});

// One order of day and month holds for a whole file: 3/13 can only have the month first, which
// makes 3/5 the 5th of March. Where both orders are possible, the days that lie closer together
// win: 02/05, 04/05 and 07/05 are three days of May, or else spread from February to July. A
// single date is read with its day first.
it.each<[string, dates: string[], first: string]>([
  ["with a day behind the 12th", ["5/3/24", "13/3/24"], "2024-03-05"],
  ["with such a day behind its month", ["3/5/24", "3/13/24"], "2024-03-05"],
  ["of the first days of one month", ["02/05/24", "04/05/24", "07/05/24"], "2024-05-02"],
  ["of such days behind their month", ["5/2/24", "5/4/24", "5/7/24"], "2024-05-02"],
  ["of one day", ["5/3/24"], "2024-03-05"],
  ["of which one would else be of tomorrow", ["12/10/26", "12/11/26"], "2026-10-12"],
])("reads dates %s, and asks nothing", (_, dates, first) => {
  // The last case depends on today. With the month first, 12/10 and 12/11 would be 10 and 11
  // December, close together, but the 11th is still to come; so they are 12 October and 12
  // November. Without fake timers, Vitest mocks only the date here.
  vi.setSystemTime("2026-12-10");
  const { rows, question } = parseStatement(["Date,Debit", ...dates.map((date) => `${date},9`)].join("\n"));
  // The number of rows shows that no date was dropped as impossible under the order that was
  // chosen.
  expect([rows[0].date, rows.length, question]).toEqual([first, dates.length, undefined]);
  // The mocked date would otherwise stay in force for the tests below.
  vi.useRealTimers();
});

it("looks for the heading in the first 40 lines", () => {
  // Each preamble is followed by an empty line, and those do not count: with 39 of them the
  // heading is the 40th line that holds something, though far lower in the file.
  const below = (count: number) => parseStatement(`${"Preamble\n\n".repeat(count)}Date,Credit\n5/3/24,1`);
  expect(below(39).rows).toHaveLength(1);
  // `parseStatement` also looks through only 40 lines for words of a heading, so the one in the
  // 41st gives the message about a missing header row and not the one about columns.
  expect(below(40).error).toMatch(/^Could not find the header row/);
  // A line above the table may hold a date and the word “Credit” and still be no heading. The real
  // one comes right after it and has to be preferred.
  expect(linesOf("Date,5/3/24,Credit limit", "Date,Narration,Debit,Credit", "5/3/24,Rent,9,")).toEqual([
    ["2024-03-05", "Rent", -9, ""],
  ]);
});

// The message depends on how far the reading got. “Date” with “amount” looks like a heading
// without usable columns, while “Out” and “In” are not known as headings at all. With a heading
// but no dated line there are no transactions, unless cells of “####” explain why.
it.each([
  ["Date,Balance amount\n5/3/24,1", "The file has no Date or amount columns this app can read."],
  ["Date,Debit\nTotal,1", "No transactions found under the header row."],
  [
    "Date|Out|In|Balance\n5/3/24|1,250.00||30,220.00 Cr",
    "Could not find the header row (Date, Narration, Withdrawal, Deposit). Download the statement as CSV from net banking and try again.",
  ],
  [
    "Date,Info,Debit\n########,Rent,9",
    "Excel hid some dates or amounts behind “####”. Make the columns wider and save the file again.",
  ],
])("says why %j is no statement", (text, error) => {
  // Compares the whole statement, so a refusal may bring no doubt, note or question along.
  expect(parseStatement(text)).toEqual({ rows: [], error });
});

it("reads the texts that Excel saves, whatever their name, and refuses workbooks and huge files", async () => {
  // Every letter has a code below 256, so the same codes serve for one byte a letter and for two.
  // The “é” matters: its single byte 233 is not valid UTF-8 before a tab, so the text must be
  // decoded in another way.
  const text = "Date\tNarration\tDebit\n15/3/24\tCafé\t9";
  const codes = Array.from(text, (letter) => letter.charCodeAt(0));
  // The name ends in “.csv” unless a test gives another, which shows that a good name does not get
  // a workbook through.
  const errorOf = async (content: string | Uint8Array, name = "march.csv") =>
    (await readStatement(new File([content as BlobPart], name))).error;
  // The first file is UTF-16 with the low byte first: 255 and 254 are its byte order mark, and a 0
  // follows each code. The second has one byte a letter. Both are called “.xls” and are read all
  // the same, since `isText` looks at the first three bytes and not at the name.
  for (const bytes of [[255, 254, ...codes.flatMap((code) => [code, 0])], codes])
    expect(await readStatement(new File([Uint8Array.from(bytes)], "march.xls"))).toEqual({
      rows: [{ date: "2024-03-15", text: "Café", amount: -9, ref: "" }],
    });

  // A workbook in the newer format is a zip archive and starts with “PK”.
  for (const start of ["PK\x03\x04", "%PDF-1.7"]) expect(await errorOf(start)).toMatch(/^This needs a CSV file\./);
  // The older workbooks need real bytes here: `File` encodes a string as UTF-8, which would turn
  // “\xd0” into two bytes and hide the mark.
  expect(await errorOf(Uint8Array.of(0xd0, 0xcf, 0x11, 0xe0))).toMatch(/^This needs a CSV file\./);
  // One byte more than 10 × 1024 × 1024 = 10,485,760. A file of exactly that size is still read; a
  // larger one is refused before its bytes are fetched.
  expect(await errorOf(new Uint8Array(10_485_761))).toBe("This file is too large. Download a shorter period.");
  // A plain object will do, as `readStatement` asks for no more of a file than its size and
  // `arrayBuffer`. The size has to be within the limit, or the failing read would not be reached.
  const gone = { size: 1, arrayBuffer: () => Promise.reject(new Error("NotReadableError")) };
  // The rejected read ends as an ordinary refusal, so callers need no catch of their own.
  expect((await readStatement(gone)).error).toBe("Could not read this file.");
});
