import { expect, it } from "vitest";
import { daysBetween } from "@/base/dates";
import { byText } from "@/base/lists";
import { dice } from "@/test/dice";
import { type BankBookEntry, isUnbanked } from "./bankBook";
import { bouncedCheques } from "./bouncedCheques";
import { matchStatement } from "./matchStatement";
import type { StatementLine } from "./parseStatement";
import { reconciler } from "./reconciling";
import { returnedLines } from "./returns";

const march = (day: number) => `2026-03-${String(day).padStart(2, "0")}`;
const line = (day: number, text = "", amount = 5000): StatementLine => ({ date: march(day), text, amount, ref: "" });
const entry = (key: string, day: number, more: Partial<BankBookEntry> = {}): BankBookEntry => ({
  key,
  date: march(day),
  amount: 5000,
  party: "Sri Traders",
  mode: "upi",
  ...more,
});
const cheque = (no: string, day: number, dated = day) =>
  entry(no, day, { cheque: { no, date: march(dated), status: "pending" } });

/** What saving would write. */
function newMatches(lines: StatementLine[], book: BankBookEntry[], window?: number, parties?: string[]) {
  const open = new Set(book.filter(isUnbanked).map(({ key }) => key));
  return new Map([...matchStatement(lines, book, window, parties)].filter(([, key]) => open.has(key)));
}

it.each<[string, StatementLine[], BankBookEntry[], (string | undefined)[]]>([
  ["each deposit takes the nearest receipt", [line(2), line(5)], [entry("b", 4), entry("a", 1)], ["a", "b"]],
  ["the better pair goes before the earlier line", [line(2), line(4)], [entry("a", 4)], [undefined, "a"]],
  ["three days early is in time", [line(1), line(20)], [entry("b", 24), entry("a", 4)], ["a", undefined]],
  ["ten days late is in time", [line(11), line(31)], [entry("b", 20), entry("a", 1)], ["a", undefined]],
  ["a post-dated cheque counts from its date", [line(12, "BY CLG")], [cheque("101", 1, 10)], ["101"]],
  ["a named cheque beats the same day", [line(9, "CLG 4512")], [entry("a", 9), cheque("004512", 1)], ["004512"]],
  [
    "zeros and short numbers name nothing",
    [line(9, "000 12")],
    [cheque("12", 8), cheque("000", 8), entry("a", 9)],
    ["a"],
  ],
  [
    "a line seen in an earlier statement is not the next cheque of its amount",
    [line(9, "BY CLG"), line(9, "BY CLG")],
    [cheque("103", 9), cheque("102", 8), entry("101", 1, { bankDate: march(9) })],
    [undefined, "103"],
  ],
  [
    "a line of a cheque that was marked as cleared by hand is not the next one of its amount",
    [line(8, "BY CLG"), line(9, "BY CLG")],
    [cheque("103", 9), entry("101", 7, { bankDate: march(12), cheque: { no: "101", status: "cleared" } })],
    [undefined, "103"],
  ],
  [
    "nor is a transfer the line of such a cheque",
    [line(9, "UPI RAMESH")],
    [entry("upi", 8), entry("101", 9, { bankDate: march(12), cheque: { no: "101", status: "cleared" } })],
    ["upi"],
  ],
  [
    "a line that names a cheque is that one's, and not of one that was marked as cleared by hand",
    [line(5, "CLG 103")],
    [cheque("103", 1), entry("101", 4, { bankDate: march(6), cheque: { no: "101", status: "cleared" } })],
    ["103"],
  ],
  [
    "a cheque that was kept for weeks takes the line that names it",
    [line(20, "CLG 4512")],
    [cheque("004513", 19), cheque("004512", 1)],
    ["004512"],
  ],
  [
    "a cheque is not cleared weeks before its date",
    [line(5, "CLG 4512")],
    [cheque("004512", 1, 20), cheque("004513", 4)],
    [undefined],
  ],
  [
    "a cheque that an earlier statement had, and that came back since, clears no other when it is presented again",
    [line(8, "RTN 4512", -5000), line(12, "CLG 4512")],
    [cheque("004513", 11), entry("004512", 2, { bankDate: march(4), cheque: { no: "004512", status: "cleared" } })],
    [undefined, undefined],
  ],
  [
    "a line that names a bounced cheque is no other's, unless that was given again",
    [line(8, "CLG 4512"), line(15, "CLG 4512")],
    [
      cheque("004513", 9),
      entry("again", 14, { cheque: { no: "004512", status: "pending" } }),
      entry("004512", 7, { cheque: { no: "004512", status: "bounced" } }),
    ],
    [undefined, "again"],
  ],
  [
    "a cheque that is in the bank keeps the line that names it, also beside one of that day that bounced",
    [line(13, "CLG 4503"), line(13, "CLG 4507")],
    [
      entry("next", 14),
      entry("004507", 12, { bankDate: march(13), cheque: { no: "004507", status: "cleared" } }),
      entry("004503", 11, { cheque: { no: "004503", status: "bounced" } }),
    ],
    [undefined, undefined],
  ],
  [
    "a cheque that was marked as cleared by hand takes the line that names it, and none of the day of that mark",
    [line(13, "CLG 4500"), line(23)],
    [
      entry("upi", 22),
      cheque("004502", 15),
      entry("004500", 12, { bankDate: march(23), cheque: { no: "004500", status: "cleared" } }),
    ],
    [undefined, "upi"],
  ],
  [
    "the line by which the bank takes a bounced cheque back is no payment to a supplier",
    [line(9, "RET 4512", -5000), line(10, "NEFT", -5000)],
    [entry("paid", 9, { amount: -5000 }), entry("004512", 7, { cheque: { no: "004512", status: "bounced" } })],
    [undefined, "paid"],
  ],
  [
    "a transfer clears no cheque, and a cheque is no payment by UPI",
    [line(9, "NEFT SRI"), line(9, "CHQ DEP")],
    [cheque("101", 9), entry("upi", 9)],
    ["upi", "101"],
  ],
  [
    "cash is nobody's unless it names the payer",
    [line(9, "CASH DEP PUNE"), line(9, "TO SELF", -700), line(9, "CASH DEP BY SRI", 300)],
    [cheque("101", 9), entry("a", 9), entry("b", 9, { amount: -700 }), entry("sri", 9, { amount: 300 })],
    [undefined, undefined, "sri"],
  ],
  [
    "the first word of a payer's name goes before a nearer day, also for cheques",
    [line(9, "BY PATIL TREDERS"), line(9, "BY CLG KAMAL", 700)],
    [
      entry("near", 9),
      entry("patil", 7, { party: "Patil Traders" }),
      { ...cheque("102", 8), amount: 700 },
      { ...cheque("101", 7), amount: 700, party: "Kamal & Sons" },
    ],
    ["patil", "101"],
  ],
  [
    "of a party's payment and its cheque, a line that speaks of none is the payment",
    [line(9, "BY SRI TRADERS")],
    [entry("bank", 10), cheque("101", 9)],
    ["bank"],
  ],
  [
    "a line that gives a number clears no cheque that has another, but one whose number it cuts",
    [line(9, "CHQ DEP - 000999 - KAMAL"), line(9, "CHQ DEP - 512")],
    [cheque("000451", 9), cheque("104512", 8), cheque("000452", 8)],
    [undefined, "104512"],
  ],
  [
    "a line that names a party is nobody else's, however the books write that name",
    [line(9, "UPI-SAI PROVISION-412"), line(9, "UPI-KAMAL AND SONS-413")],
    [entry("a", 9), entry("b", 9, { party: "Kamal and Sons" }), entry("sai", 1, { party: "SAI Provision." })],
    ["sai", "b"],
  ],
  [
    "but a single word or a bank stands in many a narration",
    [line(9, "IMPS/412/RAMESH PATIL/HDFC BANK"), line(8, "UPI-RAMESH PATIL")],
    [entry("a", 9), entry("b", 8), ...["HDFC Bank", "Ramesh"].map((party) => entry(party, 1, { party, amount: 1 }))],
    ["a", "b"],
  ],
  [
    "the party that a line names goes before a nearer day",
    [line(9, "UPI-NEW BHARAT-412")],
    [entry("a", 9), entry("b", 7, { party: "New Bharat" })],
    ["b"],
  ],
  [
    "of two cheques neither is cleared when one came back and the bank does not say which",
    [line(5, "BY CLG"), line(5, "BY CLG"), line(7, "CHEQUE RETURNED", -5000)],
    [cheque("102", 4), cheque("101", 4)],
    [undefined, undefined, undefined],
  ],
  [
    "nor does a deposit beside them take a receipt by UPI",
    [line(5, "BY CLG"), line(7, "CHEQUE RETURNED", -5000), line(8, "BY CLG")],
    [entry("upi", 8), cheque("102", 7), cheque("101", 4)],
    [undefined, undefined, undefined],
  ],
  [
    "a line without a number clears none of two parties' cheques",
    [line(9, "BY CLG")],
    [cheque("102", 8), { ...cheque("101", 7), party: "Kamal and Sons" }],
    [undefined],
  ],
  [
    "nor does money of an unknown payer belong to one of two parties who paid as much on that day",
    [line(9, "UPI-RAMESH"), line(20, "UPI-RAMESH")],
    [entry("d", 20), entry("c", 19, { party: "New Bharat" }), entry("b", 9), entry("a", 9, { party: "New Bharat" })],
    [undefined, "d"],
  ],
  [
    "nor to one of two parties who have the same name",
    [line(9, "SRI TRADERS"), line(9, "CHQ SRI TRADERS", 700)],
    [
      ...["a", "b"].map((custId) => entry(custId, 9, { buyer: { custId, customer: "Sri Traders" } })),
      ...["101", "102"].map((custId) => ({ ...cheque(custId, 8), amount: 700, buyer: { custId } })),
    ],
    [undefined, undefined],
  ],
  [
    "a party is known by its present name and by that on its bill",
    [line(9, "BY SINGH AND SONS"), line(9, "BY KAMAL & SONS")],
    [
      entry("near", 9),
      ...[7, 6].map((day) =>
        entry(`day ${day}`, day, { party: "Kamal & Sons", buyer: { custId: "k", customer: "Singh and Sons" } }),
      ),
    ],
    ["day 7", "day 6"],
  ],
  [
    "but two such lines clear both, and one is enough where the other cheque was not yet due",
    [line(9, "BY CLG"), line(9, "BY CLG"), line(20, "BY CLG")],
    [cheque("104", 21), { ...cheque("103", 20), party: "New Bharat" }, cheque("102", 8), cheque("101", 7)],
    ["102", "101", "103"],
  ],
  [
    "a transfer within the bank clears a cheque only of the party that it names",
    [line(9, "BY TRANSFER"), line(9, "BY TRANSFER SRI TRADERS")],
    [cheque("102", 9), cheque("101", 8)],
    [undefined, "102"],
  ],
  ["a post-dated cheque is never early", [line(9, "BY CLG")], [cheque("101", 1, 10)], [undefined]],
  [
    "a name that the bank has cut is the party's whose name alone begins so, and of two such parties the one's who paid",
    [line(9, "UPI/412/SHARMA GEN/SBIN"), line(9, "UPI/413/GUPTA KIR/SBIN"), line(9, "UPI/414/NEW BHAR/SBIN")],
    [
      entry("a", 9),
      entry("sharma", 7, { party: "Sharma General Store" }),
      ...["Gupta Kirana", "Gupta Kiran Traders", "New Bharat"].map((party) => entry(party, 6, { party })),
      entry("old", 5, { party: "New Bharani", amount: 1 }),
    ],
    ["sharma", undefined, "New Bharat"],
  ],
  ["a withdrawal is no receipt", [line(1, "", -5000)], [entry("a", 1)], [undefined]],
  [
    "a cheque that came back stays open, and so does the next one of its amount",
    [line(8, "CLG 004512"), line(10, "CHQ RET 4512 FUNDS INSUFFICIENT", -5000)],
    [cheque("004513", 9), cheque("004512", 7)],
    [undefined, undefined],
  ],
  [
    "a cheque that came back is cleared once it is presented again and paid, also where the newest line comes first",
    [line(19, "CLG 4512"), line(10, "RTN 4512", -5000), line(8, "CLG 4512")],
    [cheque("004512", 7)],
    ["004512", undefined, undefined],
  ],
  [
    "a cheque that came back twice stays open",
    [line(8, "CLG 4512"), line(10, "RTN 4512", -5000), line(10, "CLG 4512"), line(12, "RTN 4512", -5000)],
    [cheque("004512", 7)],
    [undefined, undefined, undefined, undefined],
  ],
  [
    "a cheque that came back is not cleared by a line that stands in the file twice",
    [line(8, "CLG 4512"), line(8, "CLG 4512"), line(10, "RTN 4512", -5000)],
    [cheque("004512", 7)],
    [undefined, undefined, undefined],
  ],
  [
    "a cheque is not cleared when its amount leaves within days and the bank does not say for what",
    [line(8, "BY CLG"), line(10, "A/C CLOSED", -5000)],
    [entry("given", 9, { amount: -5000, cheque: { no: "000900", status: "pending" } }), cheque("004512", 7)],
    [undefined, undefined],
  ],
  [
    "nor is one that was given, when its amount comes back so",
    [line(8, "TO CLG 900", -5000), line(10, "चेक परत")],
    [{ ...cheque("000900", 7), amount: -5000 }],
    [undefined, undefined],
  ],
  [
    "whatever number the bank gives: that in the books may be mistyped",
    [line(8, "BY CLG"), line(10, "A/C CLOSED 118822", -5000)],
    [cheque("118882", 7)],
    [undefined, undefined],
  ],
  [
    "unless the owner gave another cheque, and the deposit names its own",
    [line(8, "CLG 4512"), { ...line(10, "RENT", -5000), ref: "000451" }],
    [cheque("004512", 7)],
    ["004512", undefined],
  ],
  [
    "which says nothing of one that came in later with its number",
    [line(8, "CLG 4511"), line(10, "RENT", -5000), line(12, "CLG 4512")],
    [cheque("004512", 11), cheque("004511", 7)],
    [undefined, undefined, "004512"],
  ],
  [
    "but it is when the bank says so, or when the amount leaves weeks later",
    [line(8, "BY CLG"), line(9, "TO CLG 000900", -5000), line(9, "UPI RENT", -5000), line(20, "RENT", -5000)],
    [entry("given", 9, { amount: -5000, cheque: { no: "000900", status: "pending" } }), cheque("004512", 7)],
    ["004512", "given", undefined, undefined],
  ],
  [
    "or when it left for a cheque of the books, also where a spreadsheet dropped the zeros of its number",
    [line(8, "BY CLG"), line(9, "TO CLG 900", -5000)],
    [entry("given", 9, { amount: -5000, cheque: { no: "000900", status: "pending" } }), cheque("004512", 7)],
    ["004512", "given"],
  ],
  [
    "or for the party that the line names",
    [line(8, "BY CLG"), line(9, "TO CLG LATUR MILLS", -5000)],
    [{ ...cheque("given", 9), amount: -5000, party: "Latur Mills" }, cheque("004512", 7)],
    ["004512", "given"],
  ],
  [
    "a return without a number takes back the cheque, and not the nearer transfer",
    [line(8, "CHQ DEP PUNE"), line(9, "UPI SRI"), line(10, "CHEQUE RETURNED", -5000)],
    [entry("upi", 9), cheque("004512", 7)],
    [undefined, "upi", undefined],
  ],
  [
    "a cheque that was given to a supplier can come back too",
    [line(8, "INWARD CLG 900", -5000), line(9, "I/W RTN 900")],
    [entry("next", 9), entry("given", 7, { amount: -5000, cheque: { no: "000900", status: "pending" } })],
    [undefined, undefined],
  ],
  [
    "a transfer that failed has paid nobody",
    [line(8, "NEFT LATUR MILLS", -5000), line(9, "NEFT-RTN-LATUR MILLS")],
    [entry("receipt", 9), entry("paid", 8, { amount: -5000 })],
    [undefined, undefined],
  ],
  [
    "nor has one that came back on the same day",
    [line(8, "UPI/123/LATUR MILLS", -5000), line(8, "UPI/REV/123/LATUR MILLS")],
    [entry("receipt", 8), entry("paid", 8, { amount: -5000 })],
    [undefined, undefined],
  ],
  [
    "nor has one whose reference comes back with the amount, while a payer's own words and phone mean nothing",
    [
      line(8, "MMT/IMPS/515612/LATUR", -5000),
      line(9, "MMT/IMPS/515612/REVERSAL"),
      line(9, "UPI/515613/9800000147@YBL"),
      line(10, "UPI/515614/9800000147@YBL/REFUND", -5000),
    ],
    [entry("receipt", 9), entry("paid", 8, { amount: -5000 })],
    [undefined, undefined, "receipt", "paid"],
  ],
  [
    "nor has one whose number of twelve digits comes back with the amount, whatever the bank writes",
    [line(8, "UPI/635512345678/OIL", -5000), line(8, "UPI/RVSL635512345678/OIL")],
    [entry("receipt", 8), entry("paid", 8, { amount: -5000 })],
    [undefined, undefined],
  ],
  [
    "a cheque of an earlier statement that comes back takes no transfer of its amount along",
    [line(3, "UPI SRI"), line(4, "CHQ RTN 4512", -5000)],
    [entry("upi", 3), cheque("004512", 1)],
    ["upi", undefined],
  ],
  [
    "a return that names its cheque may take weeks",
    [line(2, "CLG 4512"), line(16, "CHQ RTN 4512", -5000)],
    [cheque("4512", 1)],
    [undefined, undefined],
  ],
  [
    "money that only goes back and forth is no return",
    [line(8, "UPI SRI"), line(10, "GST RETURN FEE SRI TRADERS", -5000)],
    [entry("fee", 10, { amount: -5000 }), entry("upi", 8)],
    ["upi", "fee"],
  ],
  [
    "nor is what only sounds like one in a payer's name or note",
    [line(8, "UPI-RETURN GIFTS-GIFTS@UPI"), line(9, "UPI/SRI/FOR BOUNCED CHEQUE")],
    [entry("sri", 9), entry("gifts", 8)],
    ["gifts", "sri"],
  ],
  [
    "a line that may be money in or out takes only what an earlier statement had",
    [{ ...line(9), isUnsure: true }, { ...line(9), isUnsure: true }, line(10)],
    [entry("a", 9), entry("old", 8, { bankDate: march(9) })],
    [undefined, undefined, "a"],
  ],
])("%s", (_, lines, book, keys) => {
  const matches = newMatches(lines, book);
  expect(lines.map((_line, at) => matches.get(at))).toEqual(keys);
});

it("gives money of a party that is new in the bank to nobody else", () => {
  const paidBy = (text: string, ...parties: string[]) => newMatches([line(9, text)], [entry("a", 9)], 10, parties).size;
  for (const text of ["NEFT SINGH AND SONS", "UPI/singhandsons@y"])
    expect([paidBy(text), paidBy(text, "Singh and Sons")]).toEqual([1, 0]);
});

it("takes any words for those of a payment, but clears a cheque only where they are of one or name its party", () => {
  const ofCheque = ["BY CLG", "CHQ DEP PUNE", "BY SRI TRADERS", "BY TRANSFER SRI TRADERS"];
  const others = [
    "",
    "BY SRI",
    "UPI-SRI TRADERS",
    "CHQ DEP 999",
    "INTEREST PAID TILL 31-MAR-2026",
    "ATW-421345XXXXXX1234-VASHI",
    "NWD-421345XXXXXX1234-MUMBAI",
    "GST PAYMENT CPIN 25062700123456",
    "ACH D- FINANCE LTD-P400",
    "LOAN DISBURSEMENT A/C 812345",
    "FD PREMAT PROCEEDS 50300123456789",
  ];
  const all = [...ofCheque, ...others];
  const matchedTo = (paid: BankBookEntry) => all.filter((text) => matchStatement([line(9, text)], [paid]).size > 0);
  expect(matchedTo(entry("a", 9))).toEqual(all);
  expect(matchedTo(cheque("101", 9))).toEqual(ofCheque);
});

it("knows what banks write of a returned cheque, and what only sounds like it", () => {
  const returned = [
    "INSTRUMENT RETURNED",
    "BY INST 37 RETURNED",
    "CLG REV",
    "OUTCLG RTN",
    "I/W CHQRET",
    "UNP CHQ",
    "PAYMENT STOPPED BY DRAWER",
    "EXCEEDS ARRANGEMENT",
    "DRAWERS SIGNATURE DIFFERS",
    "REFER TO DRAWER",
    "CHQ DEPOSIT REVERSED",
    "TO O/C RETURN",
  ];
  const others = [
    ...returned.flatMap((text) => [`UPI/412/SRI/${text}`, `NEFT-SRI-${text}`, `${text} CHARGES`]),
    "CLG REVATI TRADERS",
    "CLG RETAIL STORES",
    "GST ON CHQ RETURN",
  ];
  const isReturned = (text: string) => returnedLines([line(9, text, -5000)], []).size > 0;
  expect([...returned, ...others].filter(isReturned)).toEqual(returned);
});

it("names the cheque that came back by its number, or as the only one that it can be", () => {
  const marked = (no: string, status: "cleared" | "bounced", on: number) =>
    entry(no, 1, { bankDate: march(3), cheque: { no, status, on: march(on) } });
  const cleared = marked("004512", "cleared", 3);
  const named = (lines: StatementLine[], book: BankBookEntry[]) => [
    ...bouncedCheques(lines, book, returnedLines(lines, book)).values(),
  ];
  const back = line(10, "CHQ RTN", -5000);
  const numbered = { ...line(10, "CHQ RTN 4512", -5000), ref: "004512" };
  expect([
    named([numbered], [cleared, marked("004513", "cleared", 3)]),
    named([back], [cleared, marked("004513", "cleared", 3)]),
    named([back], [cleared, cheque("004513", 9)]),
    named([back], [cleared, marked("004513", "bounced", 12)]),
    named([back], [cleared, cheque("004513", 11), entry("upi", 9)]),
    named([{ ...back, date: march(14) }], [cleared]),
    named([line(10, "CHQ RTN 4513", -5000)], [cleared]),
    named([numbered, line(12, "CLG 4512")], [cleared]),
    named([line(8, "CLG 4512"), numbered], [cheque("004512", 7)]),
    named([{ ...line(9, "CHQ PAID 4512", -5000), isUnsure: true }], [cheque("004512", 7)]),
    named([{ ...back, isUnsure: true }], [cleared]),
  ]).toEqual([["004512"], [], [], [], ["004512"], [], [], [], ["004512"], [], []]);
});

/** The rule for cheques without their number, in its plainest form: score every pair, and take the best first. */
function byEveryPair(lines: StatementLine[], book: BankBookEntry[], window: number) {
  const first = lines.map(({ date }) => date).sort()[0];
  const scoreOf = ({ amount, date }: StatementLine, { cheque: paper, bankDate, ...paid }: BankBookEntry) => {
    if (paid.amount !== amount || (bankDate ?? first) < first) return 0;
    if (bankDate === date) return 2000;
    const gap = daysBetween(paid.date, date);
    const sureness = bankDate ? (paper ? 1000 : 0) : paper?.status === "bounced" ? 0 : paper ? 100 : 50;
    return sureness && gap >= -3 && gap <= window ? sureness - Math.abs(gap) : 0;
  };
  const pairs = lines.flatMap((row, at) => book.map((paid) => ({ at, paid, score: scoreOf(row, paid) })));
  const taken = new Map<number, BankBookEntry>();
  for (const { at, paid, score } of pairs.sort((a, b) => b.score - a.score))
    if (score > 0 && !taken.has(at) && ![...taken.values()].includes(paid)) taken.set(at, paid);
  return new Map([...taken].flatMap(([at, paid]) => (isUnbanked(paid) ? [[at, paid.key]] : [])));
}

it("finds in crowded books just the pairs that scoring every pair finds", () => {
  for (let seed = 1; seed <= 100; seed++) {
    const { below, pick, oneIn } = dice(seed);
    const day = () => 1 + below(25);
    const amount = () => pick([5000, 5000, 5000.01]);
    const book = Array.from({ length: 40 }, (_, at) =>
      entry(`e${at}`, day(), {
        amount: amount(),
        bankDate: oneIn(5) ? march(day()) : undefined,
        cheque: oneIn(2) ? { no: `${1000 + at}`, status: oneIn(8) ? "bounced" : "pending" } : undefined,
      }),
    ).sort((a, b) => byText(b.date, a.date));
    const lines = Array.from({ length: 30 }, () => line(day(), "BY CLG", amount()));
    const window = pick([10, 10, 1]);
    expect(newMatches(lines, book, window), `seed ${seed}`).toEqual(byEveryPair(lines, book, window));
  }
});

it("offers by hand any free entry of the amount, and saves no match whose entry has gone", () => {
  const book = [entry("later", 30), entry("a", 20), entry("other", 20, { amount: 1 }), entry("old", 1)];
  const chosen = new Map([
    [0, "a"],
    [1, "bounced meanwhile"],
  ]);
  const { first, last, banked, unseen, choicesFor } = reconciler([line(20), line(19)], book, new Set())(chosen);

  expect([first, last]).toEqual([march(19), march(20)]);
  expect(banked).toEqual([{ key: "a", bankDate: march(20) }]);
  expect([unseen, choicesFor(0), choicesFor(1)].map((entries) => entries.map(({ key }) => key))).toEqual([
    ["other", "old"],
    ["later", "a", "old"],
    ["later", "old"],
  ]);
});

it("offers a cheque that came back to no line before it was presented again", () => {
  const lines = [line(8, "BY CLG"), line(8, "CLG 4512"), line(10, "RTN 4512", -5000), line(12, "BY CLG")];
  const book = [cheque("004513", 7), cheque("004512", 7)];
  const returned = returnedLines(lines, book);
  const { choicesFor } = reconciler(lines, book, returned, bouncedCheques(lines, book, returned))(new Map());
  expect([...lines.keys()].map((at) => choicesFor(at).map(({ key }) => key))).toEqual([
    ["004513"],
    [],
    [],
    ["004513", "004512"],
  ]);
});

it("offers for a line that may be money in or out the entries of both sides", () => {
  const book = [entry("in", 20), entry("out", 20, { amount: -5000 })];
  const { choicesFor, banked } = reconciler([{ ...line(21), isUnsure: true }], book, new Set())(new Map([[0, "out"]]));
  expect(choicesFor(0).map(({ key }) => key)).toEqual(["in", "out"]);
  expect(banked).toEqual([{ key: "out", bankDate: march(21) }]);
});
