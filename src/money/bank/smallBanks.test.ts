import { expect, it } from "vitest";
import type { BankBookEntry } from "./bankBook";
import { matchStatement } from "./matchStatement";
import { parseStatement } from "./parseStatement";

const paid = (date: string, party: string, amount: number, no?: string): BankBookEntry => ({
  key: `${party} ${date}`,
  date,
  party,
  amount,
  mode: no ? "cheque" : "bank",
  ...(no && { cheque: { no, status: "pending" } }),
});

/** What small banks write of a month. The names are spelled as they please. */
const MONTHS: { bank: string; book: BankBookEntry[]; file: string[]; matched: string[] }[] = [
  {
    bank: "urban co-operative bank",
    book: [
      paid("2026-03-02", "Patil Traders", 12500),
      paid("2026-03-01", "Latur Dal Mills", -18000, "000231"),
      paid("2026-03-03", "Kamal & Sons", 9200, "004512"),
      paid("2026-03-05", "Shree Ganesh Kirana Stores", 7350),
      paid("2026-03-09", "Jadhav Brothers", 4400),
      paid("2026-03-12", "Gokul Agro Foods", -15250),
      paid("2026-03-12", "Sai Provision", 6600, "004978"),
      paid("2026-03-18", "Deshmukh Kirana", 8100, "118204"),
      paid("2026-03-24", "New Bharat Provision", 5000),
    ],
    file: [
      "THE SHIVAJI URBAN CO-OP BANK LTD,,,,,",
      "Branch : Latur Main,,,A/c No : 0021103000456,,",
      "Statement from 01/03/2026 to 31/03/2026,,,,,",
      "Date,Particulars,Inst No,Debit,Credit,Balance",
      "01/03/2026,B/F,,,,48200.00 Cr",
      "02/03/2026,BY PATIL TREDERS,,,12500.00,60700.00 Cr",
      "03/03/2026,TO CHQ LATUR DAAL MILL,000231,18000.00,,42700.00 Cr",
      "04/03/2026,BY CLG,004512,,9200.00,51900.00 Cr",
      "05/03/2026,BY SHRI GANESH KIRANA,,,7350.00,59250.00 Cr",
      "06/03/2026,TO CHQ RTN INSUFF FUNDS,004512,9200.00,,50050.00 Cr",
      "06/03/2026,CHQ RTN CHARGES,,118.00,,49932.00 Cr",
      "09/03/2026,BY CASH,,,20000.00,69932.00 Cr",
      "10/03/2026,BY JADHAV BROS,,,4400.00,74332.00 Cr",
      "12/03/2026,TO GOKUL AGRO,,15250.00,,59082.00 Cr",
      "13/03/2026,BY CLG,004987,,6600.00,65682.00 Cr",
      "16/03/2026,SMS CHGS,,17.70,,65664.30 Cr",
      "20/03/2026,BY CLG SBI LATUR,,,8100.00,73764.30 Cr",
      "25/03/2026,BY N BHARAT PROV,,,5000.00,78764.30 Cr",
    ],
    matched: [
      "BY PATIL TREDERS: Patil Traders",
      "TO CHQ LATUR DAAL MILL: Latur Dal Mills",
      "BY SHRI GANESH KIRANA: Shree Ganesh Kirana Stores",
      "BY JADHAV BROS: Jadhav Brothers",
      "TO GOKUL AGRO: Gokul Agro Foods",
      "BY CLG SBI LATUR: Deshmukh Kirana",
      "BY N BHARAT PROV: New Bharat Provision",
    ],
  },
  {
    bank: "district central co-operative bank, tabs, newest first",
    book: [
      paid("2026-02-02", "Kamal & Sons", 11000),
      paid("2026-02-03", "Al-Noor General Stores", 3250),
      paid("2026-02-04", "R. K. Enterprises", 25000, "771204"),
      paid("2026-02-10", "R. K. Enterprises", 25000),
      paid("2026-02-05", "Sunrise Packaging", -6480),
      paid("2026-02-06", "Mahalaxmi Super Shopee", 14200, "300118"),
      paid("2026-02-11", "Patil Traders", 11000),
    ],
    file: [
      "DIST. CENTRAL CO-OP. BANK LTD., OSMANABAD",
      "Account\t: 1120045 CC",
      "Tran Date\tValue Date\tParticulars\tInstrument\tWithdrawals\tDeposits\tBalance",
      "12-02-2026\t12-02-2026\tSELF\t120033\t10,000.00\t\t1,60,067.00",
      "12-02-2026\t12-02-2026\tINT ON CC\t\t1,043.50\t\t1,70,067.00",
      "11-02-2026\t11-02-2026\tIMPS-604212345678-PATIL T\t\t\t11,000.00\t1,71,110.50",
      "11-02-2026\t11-02-2026\tO/W RETURN 300118 REFER TO DRAWER\t300118\t14,200.00\t\t1,60,110.50",
      "10-02-2026\t10-02-2026\tTRF FRM R K ENTERPRISES\t\t\t25,000.00\t1,74,310.50",
      "09-02-2026\t09-02-2026\tO/W CLG 300118\t300118\t\t14,200.00\t1,49,310.50",
      "06-02-2026\t06-02-2026\tTRF TO SUN RISE PACKAGING\t\t6,480.00\t\t1,35,110.50",
      "06-02-2026\t06-02-2026\tO/W CLG 771204 RK ENTERPRISE\t771204\t\t25,000.00\t1,41,590.50",
      "03-02-2026\t03-02-2026\tTRF FRM ALNOOR GEN STORE\t\t\t3,250.00\t1,16,590.50",
      "02-02-2026\t02-02-2026\tTRF FRM 001-CC-2231 KAMAL AND SONS\t\t\t11,000.00\t1,13,340.50",
      "*** END OF STATEMENT ***",
    ],
    matched: [
      "IMPS-604212345678-PATIL T: Patil Traders",
      "TRF FRM R K ENTERPRISES: R. K. Enterprises",
      "TRF TO SUN RISE PACKAGING: Sunrise Packaging",
      "O/W CLG 771204 RK ENTERPRISE: R. K. Enterprises",
      "TRF FRM ALNOOR GEN STORE: Al-Noor General Stores",
      "TRF FRM 001-CC-2231 KAMAL AND SONS: Kamal & Sons",
    ],
  },
  {
    bank: "gramin bank, one amount with its side",
    book: [
      paid("2026-04-01", "Ramesh Kirana", 2150),
      paid("2026-04-01", "Suresh Provision", 2150),
      paid("2026-04-02", "Mohan Bhandar", 940),
      paid("2026-04-03", "Shinde Super Market", 3300),
      paid("2026-04-04", "Gokul Agro Foods", -8000),
      paid("2026-04-05", "Pawar Dairy", 1000),
      paid("2026-04-05", "Kale Hotel", 1000),
    ],
    file: [
      "Maharashtra Gramin Bank",
      "Name: NAVRANGI TRADERS",
      "Txn Date,Narration,Amount,Dr/Cr,Balance",
      '01-Apr-26,UPI/609112340001/SURESH BABAN P/SBIN,"2,150.00",Cr,"10,562.00"',
      '01-Apr-26,UPI/609112340002/RAMESH KIR/BKID,"2,150.00",Cr,"12,712.00"',
      '02-Apr-26,UPI/609212340003/MOHAN LAL/HDFC,"940.00",Cr,"13,652.00"',
      '04-Apr-26,UPI/609412340004/SHINDE SUPER MKT,"3,300.00",Cr,"16,952.00"',
      '04-Apr-26,NEFT GOKUL AGRO FOOD PVT LTD,"8,000.00",Dr,"8,952.00"',
      '05-Apr-26,UPI/609512340005/VITTHAL S/SBIN,"1,000.00",Cr,"9,952.00"',
      '06-Apr-26,ATM WDL LATUR,"2,000.00",Dr,"7,952.00"',
    ],
    matched: [
      "UPI/609112340001/SURESH BABAN P/SBIN: Suresh Provision",
      "UPI/609112340002/RAMESH KIR/BKID: Ramesh Kirana",
      "UPI/609212340003/MOHAN LAL/HDFC: Mohan Bhandar",
      "UPI/609412340004/SHINDE SUPER MKT: Shinde Super Market",
      "NEFT GOKUL AGRO FOOD PVT LTD: Gokul Agro Foods",
    ],
  },
  {
    bank: "credit society, Marathi, each day written once",
    book: [
      paid("2026-05-04", "Patil Traders", 3000),
      paid("2026-05-04", "Jadhav Brothers", 4500, "55121"),
      paid("2026-05-05", "More Kirana", 2750),
      paid("2026-05-06", "Latur Dal Mills", -9000, "000877"),
      paid("2026-05-07", "Sai Provision", 6100, "210045"),
    ],
    file: [
      "श्री समर्थ नागरी सहकारी पतसंस्था",
      "तारीख,तपशील,चेक नं.,नावे,जमा,शिल्लक",
      ",मागील शिल्लक,,,,15000.00",
      "04/05/2026,पाटील ट्रेडर्स,,,3000,18000.00",
      "05/05/2026,चेक जमा,55121,,4500,22500.00",
      ",मोरे किराणा,,,2750,25250.00",
      "07/05/2026,लातूर दाल मिल,877,9000,,16250.00",
      "08/05/2026,चेक जमा,210045,,6100,22350.00",
      "11/05/2026,चेक परत,210045,6100,,16250.00",
      ",चेक परत खर्च,,100,,16150.00",
    ],
    matched: [
      "पाटील ट्रेडर्स: Patil Traders",
      "चेक जमा: Jadhav Brothers",
      "मोरे किराणा: More Kirana",
      "लातूर दाल मिल: Latur Dal Mills",
    ],
  },
  {
    bank: "small finance bank, upright lines, first days of a month",
    book: [
      paid("2026-06-01", "Shree Ganesh Kirana Stores", 5200),
      paid("2026-06-01", "Shree Krishna Bhandar", 5200),
      paid("2026-06-02", "Deshmukh Kirana", 18750, "400211"),
      paid("2026-06-03", "New Bharat Provision", 7000),
      paid("2026-06-03", "Sunrise Packaging", -2360),
    ],
    file: [
      "Statement of account|||||",
      "Txn Dt|Description|Chq No|Dr|Cr|Bal",
      "01/06/2026|UPI-SHREE GANESH KIR-shriganesh@okaxis||0.00|5200|76205",
      "02/06/2026|UPI-SHREE KRISHNA BH-98xxxx@ybl||0.00|5200|81405",
      "03/06/2026|CTS CLG DESHMUKH KIRANA STORE||0.00|18750|100155",
      "03/06/2026|CASH DEP BY NEW BHARAT||0.00|7000|107155",
      "04/06/2026|UPI-SUNRISE PACK||2360|0.00|104795",
      "04/06/2026|SELF CASH||0.00|5200|109995",
    ],
    matched: [
      "UPI-SHREE GANESH KIR-shriganesh@okaxis: Shree Ganesh Kirana Stores",
      "UPI-SHREE KRISHNA BH-98xxxx@ybl: Shree Krishna Bhandar",
      "CTS CLG DESHMUKH KIRANA STORE: Deshmukh Kirana",
      "CASH DEP BY NEW BHARAT: New Bharat Provision",
      "UPI-SUNRISE PACK: Sunrise Packaging",
    ],
  },
  {
    bank: "co-operative bank without a balance, semicolons",
    book: [
      paid("2026-07-06", "Patil Traders", 8000),
      paid("2026-07-07", "Kamal & Sons", 8000),
      paid("2026-07-08", "Al-Noor General Stores", 1250),
      paid("2026-07-14", "Shree Ganesh Kirana Stores", 9999, "601177"),
      paid("2026-07-15", "Jadhav Brothers", 4100, "000018"),
      paid("2026-07-15", "Latur Dal Mills", -22000),
    ],
    file: [
      "Posting Date;Remarks;Amount;Type",
      "06.07.2026;BY PATIL TRADER;8,000.00;Credit",
      "07.07.2026;BY KAMAL;8,000.00;Credit",
      "09.07.2026;BY AL NOOR;1,250.00;Credit",
      "15.07.2026;BY CLEARING 601177;9,999.00;Credit",
      "16.07.2026;BY CHQ 18 JADHAV;4,100.00;Credit",
      "16.07.2026;RTGS TO LATUR DALL MILLS;22,000.00;Debit",
      "17.07.2026;CHQ DISHONOURED;9,999.00;Debit",
    ],
    matched: [
      "BY PATIL TRADER: Patil Traders",
      "BY KAMAL: Kamal & Sons",
      "BY AL NOOR: Al-Noor General Stores",
      "BY CHQ 18 JADHAV: Jadhav Brothers",
      "RTGS TO LATUR DALL MILLS: Latur Dal Mills",
    ],
  },
];

it.each(MONTHS)("finds in the lines of $bank what a shopkeeper would, and clears no cheque that came back", (month) => {
  const { rows, doubt, question } = parseStatement(month.file.join("\n"));
  const matches = matchStatement(rows, month.book);
  const partyOf = new Map(month.book.map(({ key, party }) => [key, party]));
  expect([doubt, question]).toEqual([undefined, undefined]);
  expect([...matches].sort(([a], [b]) => a - b).map(([at, key]) => `${rows[at].text}: ${partyOf.get(key)}`)).toEqual(
    month.matched,
  );
});
