import { wordsOf } from "./words";

/** Words that say what kind of row or of amount one is, in the words of `words.ts`. */
const KINDS = {
  due: "due, pending, open, overdue, outstanding, receivable, balance, udhar, lena, to receive, receive, collect, get, you ll get, you gave, not paid, sent, viewed",
  part: "partial, part paid, partly paid, partially paid, part",
  paid: "paid, fully paid, full paid, settled, cleared, clear, closed, received, jama",
  advance: "advance, adv, excess, payable, dena, to pay, pay, give, you ll give, you got, advance paid",
  customer: "customer, sundry customer, party",
  supplier: "supplier, sundry supplier",
  cash: "cash, nakad",
  credit: "credit, cr, c",
  debit: "debit, dr, d",
  sale: "sale, bill, sale bill, tax bill",
  receipt: "receipt, payment, payment received, credit note, return, sale return",
  void: "cancelled, canceled, void, draft",
};

const KIND_BY_WORDS = new Map(
  Object.entries(KINDS).flatMap(([kind, texts]) => texts.split(", ").map((text) => [wordsOf(text).join(" "), kind])),
);

/** What a cell such as "Unpaid" or "Sundry Creditors" says of its row. Narrations are longer, or have a number. */
export const kindOfRow = (text: string) =>
  /^\D{1,30}$/.test(text) ? KIND_BY_WORDS.get(wordsOf(text).join(" ")) : undefined;

/** "Hotel Amar Total", "Kul baki". */
export const saysTotal = (text: string) =>
  wordsOf(text).includes("total") ||
  /\b(?:totals|sum|gtotal)\b|(?<![\p{L}\p{M}])(?:कुल|महा)?योग(?:फल)?(?![\p{L}\p{M}])/iu.test(text);

/** What says nothing but "Total". In Hindi, other letters make it a name. */
export const CALLED_TOTAL =
  /^\W*(?:(?:grand |sub ?|g\W*)?total|(?:opening|closing) balance|as per details|kul|jod)\W*$|^[^\p{L}\p{M}\p{N}]*(?:कुल(?: (?:योग|जोड़|राशि|रकम|बाक़?ी|बकाया|जमा|देय|शेष|उधारी?|ग्राहक|पार्टी|माल|स्टॉक|मूल्य|कीमत|मात्रा|नग))*|(?:महा|सकल )?योग(?:फल)?|जोड़)[^\p{L}\p{M}\p{N}]*$/iu;
