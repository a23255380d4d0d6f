import { expect, it, vi } from "vitest";
import { parseStatement, readStatement, type Statement } from "./parseStatement";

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

it.each(LAYOUTS)("reads a statement of %s, and asks nothing", (_, ref, file) => {
  expect(parseStatement(file.join("\n")).question).toBeUndefined();
  const [cheque, rent, ...others] = linesOf(...file);
  expect(cheque).toEqual(["2026-03-05", expect.stringMatching(/^CLG/), 125_000, ref]);
  expect(rent).toEqual(["2026-03-16", expect.stringMatching(/^Rent/), -40_000, expect.stringMatching(/^[-0]*$/)]);
  expect(others).toEqual([]);
});

it.each([
  ["Narration,Debit,Credit,Balance,Remark", "CLG SRI,,900,1900,His first cheque", "CLG,,400,2300,Bill 221"],
  ["Transaction,Debit,Credit,Balance,Remark", "CLG SRI,,900,1900,His first cheque", "CLG,,400,2300,Bill 221"],
  ["Remark,Narration,Debit,Credit,Balance", "His first cheque,CLG SRI,,900,1900", "Bill 221,CLG,,400,2300"],
  ["Type,Debit,Credit,Balance,Narration", "TRF,,900,1900,CLG SRI", "TRF,,400,2300,CLG"],
])("takes for the narration what the bank wrote, and no notes of one's own: %s", (heading, ...rows) => {
  const file = [`Date,${heading}`, ...rows.map((row) => `15/3/24,${row}`)];
  expect(linesOf(...file).map(([, text]) => text)).toEqual(["CLG SRI", "CLG"]);
});

it("loses no transaction to a stray quote or to a narration of several lines", () => {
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
  expect(linesOf(...file).map(([, text, amount]) => [text, amount])).toEqual([
    ['12" PIPE', -1500],
    ["PIPE", -20],
    ['UPI from "Sri", Wai', 30],
    ['4" ROD', -40],
    ["CHQ", -50],
  ]);
});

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
  expect(linesOf("Posting date,Amount", `5.3.2024,"${text}"`).map(([, , amount]) => amount)).toEqual(read);
});

it("puts together what was cut at its own commas, and lets no comma at the end of a line move anything", () => {
  const heading = "Date,Narration,Withdrawal,Deposit,Balance";
  expect(linesOf(heading, "5/3/24,CLG,,1,25,000.00,2,25,000.00", "6/3/24,Rent, March,40,000.00,,1,85,000.00")).toEqual([
    ["2024-03-05", "CLG", 125_000, ""],
    ["2024-03-06", "Rent, March", -40_000, ""],
  ]);
  expect(linesOf(heading, "5/3/24,CLG,,500.00,900.00,")).toEqual([["2024-03-05", "CLG", 500, ""]]);
});

it.each([
  [
    "two accounts, each with columns of its own",
    ["Account 1", "Date,Narration,Withdrawal,Deposit", "5/3/24,CLG,,900.00", "6/3/24,Rent,400.00,"],
    ["Account 2", "Txn Date,Value Date,Narration,Cr,Dr", "7/3/24,7/3/24,Cash,50.00,", "8/3/24,8/3/24,Fee,,2.00"],
    [900, -400, 50, -2],
  ],
  [
    "a heading over two lines",
    ["Txn,Value,Particulars,Withdrawal,Deposit,Balance", "Date,Date,,Amount (Rs),Amount (Rs),(Rs)"],
    ["5/3/24,5/3/24,CLG,,900.00,1", "6/3/24,6/3/24,Rent,400.00,,1"],
    [900, -400],
  ],
  [
    "one amount over debit and credit",
    ["Date,Particulars,Amount (INR),,Balance", ",,Debit,Credit,"],
    ["5/3/24,CLG,,900.00,1", "6/3/24,Rent,400.00,,1"],
    [900, -400],
  ],
  [
    "a web page with merged headings",
    ["<table><tr><th rowspan=2>Date<th rowspan='2'>Particulars<th colspan=\"2\">Amount<th rowspan=2>Balance"],
    ["<tr><th>Debit<th>Credit<tr><td>5/3/24<td>CLG<td><td>900<td>1<tr><td>6/3/24<td>Rent<td>400<td><td>1</table>"],
    [900, -400],
  ],
  [
    "a withdrawal that was taken back, and what the account held",
    ["Date,Particulars,Debit,Credit", "1/3/24,Opening Balance,,100.00", "5/3/24,Rent,400.00,", "6/3/24,Rent,-400.00,"],
    ["6/3/24,CLG,,900.00", "7/3/24,CLG,,-900.00", "31/3/24,CLOSING BALANCE,,100.00"],
    [-400, 400, 900, -900],
  ],
  [
    "no money in what leaves the balance as it was, or is all of it at first",
    ["Date,Particulars,Debit,Credit,Balance", "1/3/24,Last balance,,100,100", "5/3/24,CLG,,900,1000"],
    ["5/3/24,Day sum,,900,1000", "6/3/24,Rent,400,,600", "6/3/24,UPI,,50,650", "6/3/24,Day sum,400,50,650"],
    [900, -400, 50],
  ],
  [
    "each line once where two downloads were put together",
    ["Date,Particulars,Debit,Credit,Balance", "5/3/24,CLG,,900,1900", "6/3/24,Rent,400,,1500"],
    ["Date,Particulars,Debit,Credit,Balance", "6/3/24,Rent,400,,1500", "7/3/24,UPI,,50,1550"],
    [900, -400, 50],
  ],
  [
    "lines of one day that are alike, also where each has the balance of its evening",
    ["Date,Particulars,Debit,Credit,Balance", "5/3/24,CLG,,900,1900", "5/3/24,CLG,,900,1900"],
    ["6/3/24,Rent,400,,1450", "6/3/24,UPI,,50,1450"],
    [900, 900, -400, 50],
  ],
  [
    "the side of the amount, and not that of the balance before it",
    ["Date,Info,Balance,Dr/Cr,Amount,Type"],
    ["5/3/24,CLG,1900,Cr,900,Credited", "16/3/24,Rent,1500,Cr,400,Debited"],
    [900, -400],
  ],
  [
    "no money in what the bank held before, and in what it did not pay",
    [
      "Dt.,Particulars,Payments,Receipts,Status",
      "1/3/24,By Opening Balance,,100.00,",
      "1/3/24,PREVIOUS BALANCE,,100.00,",
    ],
    [
      "5/3/24,REWARD POINTS AMT,,900.00,Success",
      "6/3/24,Rent,400.00,,FAILED",
      "7/3/24,Balance,400.00,,Processed",
      "8/3/24,A,7.00,,Pending",
    ],
    [900, -400],
  ],
  [
    "what moved the balance, whatever it is called, and what only a note beside it calls a sum",
    ["Date,Particulars,Debit,Credit,Balance,Remark", "5/3/24,CLG,,900,1900,Total", "6/3/24,Total,,400,2300,"],
    ["16/3/24,UPI,50,,2250,Previous balance", "17/3/24,Total,50,,2250,"],
    [900, 400, -50],
  ],
  [
    "headings in Hindi",
    ["दिनांक,विवरण,नामे,जमा,शेष"],
    ["13/3/24,CLG,,900.00,1900.00", "14/3/24,Rent,400.00,,1500.00"],
    [900, -400],
  ],
  [
    "headings in Marathi",
    ["दिनांक,तपशील,नावे,जमा,शिल्लक"],
    ["13/3/24,CLG,,900.00,1900.00", "14/3/24,Rent,400.00,,1500.00"],
    [900, -400],
  ],
  [
    "headings in Hindi of several words",
    ["तिथि,विवरण,आहरण राशि,जमा राशि,शेष राशि"],
    ["13/3/24,CLG,,900.00,1900.00", "14/3/24,Rent,400.00,,1500.00"],
    [900, -400],
  ],
  [
    "semicolons around amounts with commas",
    ["Date;Particulars;Amount;Balance", ";B/F;;1,000.00 Cr"],
    ["5/3/24;CLG;1,900.00 Cr;2,900.00 Cr", "6/3/24;Rent;400.00 Dr;2,500.00 Cr"],
    [1900, -400],
  ],
  [
    "a minus before every withdrawal",
    ["Date,Particulars,Debit,Credit"],
    ["5-MAR-24 10.04.00 PM,Rent,-400.00,", "05Mar2024 (10:04),CLG,,900.00"],
    [-400, 900],
  ],
])("reads %s", (_, top, below, amounts) => {
  expect(linesOf(...top, ...below).map(([, , amount]) => amount)).toEqual(amounts);
});

/** What is read of a file, with a question mark where nothing proves the side, and what it holds of doubt. */
const provenOf = ({ rows, doubt }: Statement) => [
  ...rows.map(({ amount, isUnsure }) => (isUnsure ? "?" : amount)),
  ...(doubt ? [doubt] : []),
];
const provenIn = (...file: string[]) => provenOf(parseStatement(file.join("\n")));

const ONE_AMOUNT = "Date,Info,Type,Amount,Balance";
const ONE_SIDELESS = "Date,Info,Amount,Balance";
const RISING = ["5/3/26,CLG,TFR CR,900,1900", "6/3/26,RENT,TFR DR,400,1500", "7/3/26,UPI,TFR CR,50,1550"];
const LETTERS = RISING.map((line) => line.replace("TFR CR", "D").replace("TFR DR", "W"));
const OVERDRAWN = ["5/3/26,CLG,,900,4100 Dr", "6/3/26,RENT,,400,4500 Dr", "7/3/26,UPI,,50,4450 Dr"];

it.each<[string, string[], (number | string)[]]>([
  ["which nothing proves for the oldest line", [ONE_AMOUNT, ...RISING], ["?", -400, 50]],
  ["also where the newest line comes first", [ONE_AMOUNT, ...RISING.toReversed()], [50, -400, "?"]],
  ["also in letters", [ONE_AMOUNT, ...LETTERS], ["?", -400, 50]],
  ["of an overdrawn account", [ONE_AMOUNT, ...OVERDRAWN], ["?", -400, 50]],
  ["from the opening balance on", [ONE_AMOUNT, ",OPENING BALANCE,,,1000", ...RISING], [900, -400, 50]],
  [
    "by the one balance that runs",
    ["Date,Info,Amount,Opening Balance,Available Balance,Ledger Balance"].concat([
      "5/3/26,CLG,900,1000,1000,1900",
      "6/3/26,RENT,400,1900,1000,1500",
      "7/3/26,UPI,50,1500,1000,1550",
    ]),
    ["?", -400, 50],
  ],
  [
    "whose own side is not that of the amount",
    ["Date,Info,Amount,Balance,Dr/Cr", "5/3/26,CLG,900,1900,Cr", "6/3/26,RENT,400,1500,Cr", "7/3/26,UPI,50,1550,Cr"],
    ["?", -400, 50],
  ],
  [
    "but not against the sides that the file names",
    ["Date,Info,Debit,Credit,Balance", "5/3/26,A,,500,1500", "5/3/26,B,,500,1000", "5/3/26,C,,500,500"],
    [500, 500, 500],
  ],
  [
    "and not where the lines may run either way",
    ["Date,Info,Amount,Balance", "5/3/26,A,500,1500", "5/3/26,B,500,1000", "5/3/26,C,500,500"],
    ["?", "?", "?"],
  ],
  [
    "and not in a file that was filtered, where a line may follow another by chance",
    ["Date,Info,Amount,Balance", "5/3/26,A,500,1500", "6/3/26,B,700,9000", "9/3/26,C,500,9500"],
    ["?", "?", "?"],
  ],
  ["and not by one step, which may be chance too", [ONE_AMOUNT, ...RISING.slice(0, 2)], [900, -400]],
  ["or by one, where no word tells them", [ONE_SIDELESS, "5/3/26,A,900,1900", "16/3/26,B,400,1500"], ["?", "?"]],
  [
    "and not where one word would mean both",
    [ONE_AMOUNT, "5/3/26,A,Received,500,1500", "6/3/26,B,Received,700,2200", "17/3/26,C,Received,300,1900"],
    ["?", "?", "?"],
  ],
  [
    "and not from a footer on, where the newest line comes first",
    [ONE_SIDELESS, "17/3/26,UPI,50,1550", "6/3/26,RENT,400,1500", "5/3/26,CLG,900,1900", "Summary,3,50,2800"],
    [50, -400, "?"],
  ],
  [
    "and not where it passes zero without a minus",
    [ONE_SIDELESS, ",B/F,,300", "5/3/26,A,100,200", "6/3/26,B,50,250", "7/3/26,C,400,150", "18/3/26,D,70,220"],
    ["?", "?", "?", "?"],
  ],
  [
    "or, in such a file, from its words",
    [ONE_AMOUNT, "5/3/26,A,TFR CR,500,1500", "6/3/26,B,TFR CR,700,9000", "9/3/26,C,TFR CR,500,9500"],
    [500, 700, 500],
  ],
])("takes the sides of one column of amounts from the balance, %s", (_, file, read) => {
  expect(provenIn(...file)).toEqual(read);
});

it.each<[string[], number[]]>([
  [
    ["Date,Info,Type,Amount", "5/3/26,A,Credited,900", "6/3/26,B,Debited,400"],
    [900, -400],
  ],
  [
    ["Date,Info,Amount,Type", "5/3/26,A,900,Received", "6/3/26,B,400,Paid"],
    [900, -400],
  ],
  [
    ["Date,Info,Amount Paid,Amount Received", "5/3/26,A,,900", "6/3/26,B,400,"],
    [900, -400],
  ],
  [
    ["Date,Info,Amount", "5/3/26,A,900 Cr", "6/3/26,B,400"],
    [900, -400],
  ],
])("without a balance, takes the sides from the words in %j", (file, amounts) => {
  expect(provenIn(...file)).toEqual(amounts);
});

const ALL_IN = /Did all of it come in\?$/;

it.each<[string, string[], RegExp, yes: (number | string)[], no: (number | string)[]]>([
  ["without any", ["Date,Info,Amount", "5/3/26,A,900", "16/3/26,B,400"], ALL_IN, [900, 400], ["?", "?"]],
  ["in a word of two meanings", ["Date,Info,Type,Amount", "15/3/26,A,D,900"], ALL_IN, [900], ["?"]],
  ["beside the balance", [`${ONE_SIDELESS},Type`, "15/3/26,A,900,1900,Cr"], ALL_IN, [900], ["?"]],
  ["between it and the amount", ["Date,Info,Balance,Type,Amount", "15/3/26,A,1900,Cr,900"], ALL_IN, [900], ["?"]],
  [
    "in a balance that may be owed",
    [ONE_SIDELESS, "5/3/26,CLG,900,4100", "16/3/26,RENT,400,4500", "17/3/26,UPI,50,4450"],
    /Did the ₹400 of “RENT” come in\?$/,
    ["?", 400, -50],
    ["?", -400, 50],
  ],
])("asks for the sides that nothing in the file shows, %s", (_, file, text, yes, no) => {
  const { question } = parseStatement(file.join("\n"));
  expect(question?.text).toMatch(text);
  expect([question!.yes, question!.no].map(provenOf)).toEqual([yes, no]);
});

it.each<[string, dates: string[], first: string, ifMonthFirst?: string, title?: string]>([
  ["with a day behind the 12th", ["5/3/24", "13/3/24"], "2024-03-05"],
  ["with such a day behind its month", ["3/5/24", "3/13/24"], "2024-03-05"],
  ["beside others with such a day", ["5/3/24,9,13/3/24"], "2024-03-05"],
  ["that are the same either way", ["5/5/24"], "2024-05-05"],
  ["that would else be of tomorrow", ["5/3/2099"], "2099-03-05"],
  ["of this week", ["08/12/26"], "2026-12-08"],
  ["below a period with such a day", ["05/03/24"], "2024-03-05", undefined, "From 01/03/2024 To 31/03/2024"],
  ["below a period with such a day behind its month", ["05/03/24"], "2024-05-03", undefined, "05/01/24 - 05/31/24"],
  [
    "that a spreadsheet wrote anew below its period",
    ["3/5/24"],
    "2024-03-05",
    undefined,
    "From 01/03/2024 To 31/03/2024",
  ],
  ["of this week that have no zeros", ["10/12/2026", "9/12/2026"], "2026-12-10"],
  ["of one day of this week without zeros, and asks", ["10/12/2026"], "2026-12-10", "2026-10-12"],
  ["of which a spreadsheet took some for others, and asks", ["11-May-26", "16/11/26"], "2026-05-11", "2026-11-05"],
  ["that it all took for others, and asks", ["11-May-26", "11-Jun-26"], "2026-05-11", "2026-11-05"],
  [
    "that it wrote like those it left, and asks",
    ["11-05-2026", "11-06-2026", "11-07-2026", "16-11-2026"],
    "2026-05-11",
    "2026-11-05",
  ],
  ["of some months", ["5-Oct-26", "9-Oct-26", "5-Nov-26", "16/11/26"], "2026-10-05"],
  ["below a period in words", ["01/04/24", "09/06/24"], "2024-04-01", undefined, "1-Apr-2024 to 12-Jun-2024"],
  [
    "that a spreadsheet wrote anew below such a period",
    ["4/1/24"],
    "2024-04-01",
    undefined,
    "Apr 01, 2024 - Jun 12, 2024",
  ],
  ["of one month", ["02/05/24", "04/05/24", "07/05/24", "11/05/24"], "2024-05-02"],
  ["of one month with more on some days", ["02/05/24", "02/05/24", "03/05/24", "04/05/24", "05/05/24"], "2024-05-02"],
  ["of one day beside lakhs", ['05/03/24,"1,25,000"'], "2024-03-05"],
  ["of one day beside a number with zeros in front", ["05/03/24,0000633512340001"], "2024-03-05"],
  ["of one day without zeros beside lakhs, and asks", ['5/3/24,"1,25,000"'], "2024-03-05", "2024-05-03"],
  [
    "of one month or of a day in each of some, and asks",
    ["02/05/24", "03/05/24", "04/05/24", "05/05/24"],
    "2024-05-02",
    "2024-02-05",
  ],
  ["of one day, and asks", ["5/3/24"], "2024-03-05", "2024-05-03"],
  ["of some busy days", ["5/3/24", "5/3/24", "6/3/24", "6/3/24", "7/3/24", "7/3/24"], "2024-03-05"],
  ["of one month or of one day in some, and asks", ["5/3/24", "6/3/24"], "2024-03-05", "2024-05-03"],
  ["of one day in some months, and asks", ["5/3/24", "5/4/24", "5/6/24"], "2024-03-05", "2024-05-03"],
])("reads dates %s", (_, dates, first, ifMonthFirst, title = "") => {
  vi.setSystemTime("2026-12-10");
  const { rows, question } = parseStatement(
    [title, "Date,Debit,Value Date", ...dates.map((date) => `${date},9`)].join("\n"),
  );
  expect([rows, question?.no.rows].map((lines) => lines?.[0].date)).toEqual([first, ifMonthFirst]);
  expect(rows).toHaveLength(dates.length);
  vi.useRealTimers();
});

const SIDED = "Date,Info,Debit,Credit,Balance";

it("asks nothing about exchanged dates where only one answer runs with the balance", () => {
  const days = ["4-Jan-26", "4-Jun-26", "4-Sep-26", "13/04/26", "14/04/26"];
  const file = [SIDED, ...days.map((day, at) => `${day},CLG,,${at + 1},${((at + 1) * (at + 2)) / 2}`)];
  const { rows, question, doubt } = parseStatement(file.join("\n"));
  expect([question, doubt]).toEqual([undefined, undefined]);
  expect(rows.map(({ date }) => date)).toEqual(["01", "06", "09", "13", "14"].map((day) => `2026-04-${day}`));
});

const couldNotRead = (line: string) => `Not every line of this file could be read. The first is “${line}”.`;

it.each<[string, string[], (number | string)[]]>([
  [
    "a day that is written only once, where no balance proves what stands below it",
    [SIDED, "5/3/26,CLG,,900,1900", ",RENT,400,,", "6/3/26,UPI,,50,1550"],
    [900, 50, couldNotRead("RENT, 400")],
  ],
  [
    "an amount in a column of its own",
    ["Date,Info,Debit,Credit,Cheques,Balance", "5/3/26,CASH,,900,,1900", "6/3/26,CLG,,,400,2300"],
    [900, couldNotRead("6/3/26, CLG, 400, 2300")],
  ],
  [
    "an amount under a name that it does not know, also without a balance",
    ["Date,Info,Withdrawal,Lodgement", "5/3/26,CLG,,900", "16/3/26,RENT,400,"],
    [-400, couldNotRead("5/3/26, CLG, 900")],
  ],
  [
    "a line below its day, also without a balance",
    ["Date,Info,Debit,Credit", "15/3/26,CLG,,900", ",RENT,400,", ",Total debits,400,"],
    [900, couldNotRead("RENT, 400")],
  ],
  [
    "a date that is months before the one above it, though the balance runs",
    [SIDED, "12/10/26,CLG,,900,1900", "10/12/26,RENT,400,,1500", "13/10/26,UPI,,50,1550"],
    [900, -400, 50, "The dates around “13/10/26” do not run with the balance."],
  ],
  [
    "two amounts in one row that are no sums of the rows above",
    ["Date,Info,Debit,Credit", "15/3/26,CLG,,900", "16/3/26,RENT,400,", "16/3/26,Kul,400,900", "17/3/26,UPI,20,50"],
    [900, -400, couldNotRead("17/3/26, UPI, 20, 50")],
  ],
  [
    "an amount that a spreadsheet hid",
    ["Date,Info,Debit,Credit", "15/3/26,CLG,,900", "16/3/26,RENT,########,"],
    [900, "Excel hid some dates or amounts behind “####”. Make the columns wider and save the file again."],
  ],
  [
    "an amount that is none",
    ["Date,Info,Debit,Credit", "15/3/26,CLG,,900", "16/3/26,RENT,4O0,", "17/3/26,UPI,50,"],
    [900, -50, couldNotRead("16/3/26, RENT, 4O0")],
  ],
  [
    "an amount in lakhs",
    ["Date,Info,Debit,Credit", "15/3/26,CLG,,900", "16/3/26,RENT,2.50 L,"],
    [900, couldNotRead("16/3/26, RENT, 2.50 L")],
  ],
  [
    "an amount in another currency",
    ["Date,Info,Amount (USD),Amount (INR),Dr/Cr,Balance", "5/3/26,A,9,900,CR,1900", "6/3/26,B,4,400,DR,1500"],
    [9, -4, couldNotRead("6/3/26, B, 4, 400, DR, 1500")],
  ],
  [
    "nothing where it writes each day once",
    [SIDED, "5/3/26,CLG,,900,1900", ",RENT,400,,1500", "6/3/26,UPI,,50,1550"],
    [900, -400, 50],
  ],
  [
    "nothing in sums, balances and gaps",
    [SIDED, ",B/F,,,1000", "5/3/26,CLG,,900,1900", ",Page Total,0,900,900", ",Carried Forward,,,1900", SIDED].concat(
      [",Brought Forward,,,1900", "6/3/26,RENT,400,,1500", "9/3/26,UPI,,50,7000", "Grand Total,,400,950,7000"],
      ["Opening Balance,Debits,Credits,Count,Closing Balance", "1000,400,950,3,7000"],
    ),
    [900, -400, 50],
  ],
  [
    "nothing in somebody's own note below the lines",
    [SIDED, "5/3/26,CLG,,900,1900", "16/3/26,RENT,400,,1500", ",Give Sharma 2 cheques,50000,,"],
    [900, -400],
  ],
])("finds that it misread %s", (_, file, read) => {
  expect(provenIn(...file)).toEqual(read);
});

it("says so when a file holds another account, and not when it repeats its own on each page", () => {
  const page = (account: string) => [`Savings Account No. ${account}`, "Date,Info,Debit", "15/3/26,Rent,9"];
  const noteOn = (...accounts: string[]) => parseStatement(accounts.flatMap(page).join("\n")).note;
  expect(noteOn("001105500123", "001105500123")).toBeUndefined();
  expect(noteOn("001105500123", "001101555999")).toMatch(/^This file also holds account 001101555999\./);
});

const HELD = [SIDED, ",B/F,,,1000", "5/3/26,CLG,,900,1900", "16/3/26,RENT,400,,1500"];

it.each<[string, string[], (number | string)[], note?: string]>([
  ["a line of one's own among the bank's", HELD.toSpliced(3, 0, "6/3/26,CHEQUE TO COME,,70,?"), [900, -400], "1 line"],
  ["cheques listed below them", [...HELD, "20/3/26,SRI,70,,", "21/3/26,ANAND,30,,"], [900, -400], "2 lines"],
  ["such a list under its own heading", [...HELD, "Date,Party,Paid", "20/3/26,SRI,70"], [900, -400], "1 line"],
  [
    "fixed deposits",
    ["No,Open Date,Amount,Maturity Date,Balance", "412,20/3/26,70,20/3/27,70", ...HELD],
    [900, -400],
    "1 line",
  ],
  ["but not what the balance needs", [...HELD, "17/3/26,A,70,,", "18/3/26,B,,20,1450"], [900, -400, -70, 20]],
])("leaves out what the bank's balance does not count, and says so: %s", (_, file, read, left) => {
  const { note } = parseStatement(file.join("\n"));
  expect([provenIn(...file), note]).toEqual([
    read,
    left && expect.stringMatching(`^Left out: ${left} that the bank's balance does not count. The first is ₹70 on `),
  ]);
});

const [UNSUMMED, UPI] = ["Date,Info,Debit,Credit", "6/3/26,UPI/609412340001/SRI,,70"];

it.each<[string, string[], number[], note?: string]>([
  [
    "with the newest lines first",
    [SIDED, "6/3/26,A,,70,1570", "5/3/26,B,,500,1500", "17/3/26,C,,30,1600", "6/3/26,A,,70,1570"],
    [70, 500, 30],
    "1 line",
  ],
  [
    "without a balance",
    [UNSUMMED, "6/3/26,A,,70", "6/3/26,A,,70", "17/3/26,B,9,", "6/3/26,A,,70", "6/3/26,A,,70", "17/3/26,B,9,"],
    [70, 70, -9],
    "3 lines",
  ],
  ["on the one day that is in both", [UNSUMMED, "13/3/26,A,9,", UPI, UPI], [-9, 70], "1 line"],
  [
    "but not what the balance proves",
    [SIDED, ",B/F,,,1000", "13/3/26,A,,70,1070", "14/3/26,B,70,,1000", "13/3/26,A,,70,1070"],
    [70, -70, 70],
  ],
  ["but not payments that are alike", [UNSUMMED, "13/3/26,A,9,", "13/3/26,B,5,", "13/3/26,A,9,"], [-9, -5, -9]],
])("reads once what two downloads hold, and says so: %s", (_, file, read, left) => {
  expect([provenIn(...file), parseStatement(file.join("\n")).note]).toEqual([
    read,
    left && `Left out: ${left} that this file holds twice. The first is ₹70 on 6 Mar 2026.`,
  ]);
});

it("looks for the heading in the first 40 lines", () => {
  const below = (count: number) => parseStatement(`${"Preamble\n\n".repeat(count)}Date,Credit\n5/3/24,1`);
  expect(below(39).rows).toHaveLength(1);
  expect(below(40).error).toMatch(/^Could not find the header row/);
  expect(linesOf("Date,5/3/24,Credit limit", "Date,Narration,Debit,Credit", "5/3/24,Rent,9,")).toEqual([
    ["2024-03-05", "Rent", -9, ""],
  ]);
});

it.each([
  [
    "Date,Balance amount\n5/3/24,1",
    "The file has no Date or amount columns this app can read. Pick CSV or “Delimited” when you download the statement from net banking.",
  ],
  ["Date,Debit\nTotal,1", "No transactions found under the header row."],
  [
    "Date|Out|In|Balance\n5/3/24|1,250.00||30,220.00 Cr",
    "Could not find the header row (Date, Narration, Withdrawal, Deposit). Download the statement as CSV from net banking and try again.",
  ],
  [
    "Date,Info,Bill Amount,Jama,Naam\n15/3/24,A,137,900,\n16/3/24,B,174,,400",
    "Could not find the header row (Date, Narration, Withdrawal, Deposit). Download the statement as CSV from net banking and try again.",
  ],
  [
    "Date,Info,Debit\n########,Rent,9",
    "Excel hid some dates or amounts behind “####”. Make the columns wider and save the file again.",
  ],
  [
    "Date,Info,Debit,Balance\n13-Jun,Rent,9,50\n14-Jun,Fee,1,49",
    "This app could not read the date “13-Jun”. Download the statement again, and pick it without opening it in Excel.",
  ],
  [
    "Date,Info,Debit\n5 Dec,Rent,9",
    "This app could not read the date “5 Dec”. Download the statement again, and pick it without opening it in Excel.",
  ],
  ...["Account Currency : USD\nDate,Debit\n15/3/24,9", "Date,Debit,Currency\n15/3/24,9,USD"].map(
    (text): [string, string] => [text, "This account is in USD. Only one in rupees can be matched."],
  ),
  [
    "Date,Particulars,Vch Type,Vch No.,Debit,Credit\n5-Mar-24,Sri Traders,Receipt,1,900,",
    "This is a ledger from your own books, where Debit is what the bank received. Download the statement from net banking.",
  ],
  ...["Date,Details,Reward Points,Amount\n5/3/24,Fuel,2,900", "Minimum Amount Due~|~9\nDATE~|~AMT~|~Debit /Credit"].map(
    (text): [string, string] => [
      text,
      "This is the statement of a credit card. Download the one of your bank account, which also shows what you paid to the card.",
    ],
  ),
])("says why %j is no statement", (text, error) => {
  expect(parseStatement(text)).toEqual({ rows: [], error });
});

it("reads the texts that Excel saves, whatever their name, and refuses workbooks and huge files", async () => {
  const text = "Date\tNarration\tDebit\n15/3/24\tCafé\t9";
  const codes = Array.from(text, (letter) => letter.charCodeAt(0));
  const errorOf = async (content: string | Uint8Array, name = "march.csv") =>
    (await readStatement(new File([content as BlobPart], name))).error;
  for (const bytes of [[255, 254, ...codes.flatMap((code) => [code, 0])], codes])
    expect(await readStatement(new File([Uint8Array.from(bytes)], "march.xls"))).toEqual({
      rows: [{ date: "2024-03-15", text: "Café", amount: -9, ref: "" }],
    });

  for (const start of ["PK\x03\x04", "%PDF-1.7"]) expect(await errorOf(start)).toMatch(/^This needs a CSV file\./);
  expect(await errorOf(Uint8Array.of(0xd0, 0xcf, 0x11, 0xe0))).toMatch(/^This needs a CSV file\./);
  expect(await errorOf(new Uint8Array(10_485_761))).toBe("This file is too large. Download a shorter period.");
  const gone = { size: 1, arrayBuffer: () => Promise.reject(new Error("NotReadableError")) };
  expect((await readStatement(gone)).error).toBe("Could not read this file.");
});
