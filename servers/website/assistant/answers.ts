/** A question that the script knows: what it asks the device for, and what it makes of the result. */
interface Topic {
  /** Words of the question, in the four languages of the app. */
  words: RegExp;
  /**
   * `match` comes from `words`, so a topic can use part of the question as an argument. `today`
   * has to begin with year and month as in `2026-04`, since a topic cuts the first seven
   * characters out of it.
   */
  lookUp: (asked: { today: string; match: RegExpExecArray }) => { name: string; args: Record<string, string> };
  /**
   * `never` as the parameter lets each topic declare the shape of its own result. The price is
   * that a caller must cast, and that nothing compares the result with that shape at run time.
   */
  answer: (result: never) => string[];
}

/**
 * The minus goes before the sign of the rupee, and the digits are grouped in the Indian way:
 * -150000 becomes `-₹1,50,000`.
 */
const rupees = (amount: number) => `${amount < 0 ? "-" : ""}₹${Math.abs(amount).toLocaleString("en-IN")}`;
/**
 * For topics whose lookup takes nothing from the question.
 */
const plain = (name: string) => () => ({ name, args: {} });

/**
 * One shape for items of every kind: `kind` picks the line in `BRIEF_LINES`, and that line reads
 * just the fields it needs.
 */
interface BriefItem {
  kind: string;
  names?: string[];
  name?: string;
  what?: string;
  ret?: string;
  due?: string;
  dueNow: number;
  count: number;
  amount: number;
  pct: number;
}

/**
 * The keys are the values of `kind`. The answer to `daily_brief` calls the entry directly, so a
 * new kind of item needs a line here.
 */
const BRIEF_LINES: Record<string, (item: BriefItem) => string> = {
  collect: ({ dueNow, names }) => `Collect **${rupees(dueNow)}** from ${names?.join(", ")}.`,
  reorder: ({ count, names }) => `Items running low: **${count}**, first ${names?.join(", ")}.`,
  cheques: ({ count, amount }) => `Cheques to deposit: **${count}**, for ${rupees(amount)}.`,
  sales: ({ amount, pct }) => `Yesterday's sales were **${rupees(amount)}**, a change of ${pct}% in a week.`,
  deleted: ({ count }) => `Deletions yesterday: **${count}**.`,
  gst: ({ ret, due }) => `**${ret}** is due on ${due}.`,
  asset: ({ name, what, due }) => `${name}: ${what} is due on ${due}.`,
};

interface Plan {
  totalDue: number;
  totalOverdue: number;
  callFirst: { party: string; due: number; daysLate: number }[];
}

interface Reorder {
  count: number;
  items: { item: string; stock: number; suggestOrder: number }[];
}

interface Gst {
  note?: string;
  dueDates: { ret: string; due: string }[];
  lastMonth: { gstOnSales: number; itcFromPurchases: number };
  gstr1WarningsLastMonth: string[];
}

/**
 * Only the lengths of these lists are used, so the type leaves open what they hold.
 */
type Unusual = Record<"deletes" | "failedActions" | "lateNightActivity" | "bouncedCheques", unknown[]>;

/** The example questions of the assistant's start page, and the khata of a party. */
export const TOPICS: Topic[] = [
  {
    words: /^khata of (.+?)\??$/i,
    // The name is matched lazily, which leaves a closing question mark out: `Khata of Sri
    // Traders?` asks for `Sri Traders`.
    lookUp: ({ match }) => ({ name: "party_ledger", args: { name: match[1] } }),
    // A `note` replaces the whole answer, and the amounts are then not read.
    answer: ({
      note,
      party,
      udharDue,
      overdue,
    }: {
      note?: string;
      party: string;
      udharDue: number;
      overdue: number;
    }) =>
      note
        ? [note]
        : [
            `${party} owes **${rupees(udharDue)}**; ${rupees(overdue)} is overdue.`,
            `[[khata:${party}]][[remind:${party}]]`,
          ],
  },
  {
    words: /focus on|ध्यान|নজর|लक्ष/i,
    lookUp: plain("daily_brief"),
    // The numbers follow the order in which the device lists the items; nothing is sorted here.
    answer: ({ items }: { items: BriefItem[] }) =>
      items.length === 0
        ? ["Nothing in your books needs attention today."]
        : ["For today:", ...items.map((item, at) => `${at + 1}. ${BRIEF_LINES[item.kind](item)}`), "[[open:home]]"],
  },
  {
    words: /this month|इस महीने|এই মাসে|या महिन्यात/i,
    // From the first of the month up to today: `2026-04-17` gives a `from` of `2026-04-01`.
    lookUp: ({ today }) => ({ name: "sales_between", args: { from: `${today.slice(0, 7)}-01`, to: today } }),
    answer: ({ sales, bills, profit, givenOnCredit }: Record<string, number>) => [
      "This month so far:",
      `- Sales: **${rupees(sales)}**`,
      `- Bills: ${bills}`,
      `- Profit: **${rupees(profit)}**`,
      `- Given on credit: ${rupees(givenOnCredit)}`,
      "[[open:reports]]",
    ],
  },
  {
    words: /collect|वसूल|আদায/i,
    lookUp: plain("collection_plan"),
    // The empty list has to be dealt with first, because the last line reads `callFirst[0]`. The
    // list is taken in the order in which it comes: at most three parties are named, and the
    // closing markers are for the first alone.
    answer: ({ totalDue, totalOverdue, callFirst }: Plan) =>
      callFirst.length === 0
        ? ["Nobody owes you anything."]
        : [
            `You have **${rupees(totalDue)}** to collect; ${rupees(totalOverdue)} is overdue. Call first:`,
            ...callFirst
              .slice(0, 3)
              .map(({ party, due, daysLate }, at) => `${at + 1}. **${party}**: ${rupees(due)}, days late: ${daysLate}`),
            `[[khata:${callFirst[0].party}]][[remind:${callFirst[0].party}]]`,
          ],
  },
  {
    words: /reorder|मँगवा|আনাব|मागवू/i,
    // Seven days is the week of which the answer speaks, so the two must change together. It is a
    // string because all arguments are.
    lookUp: () => ({ name: "reorder_plan", args: { days: "7" } }),
    // `count` is the device's own number, while at most five items are listed, so it can be larger
    // than the list below it.
    answer: ({ count, items }: Reorder) => [
      `Items that run out within a week: **${count}**.`,
      ...items
        .slice(0, 5)
        .map(({ item, stock, suggestOrder }) => `- ${item}: ${stock} left, order **${suggestOrder}**`),
      "[[open:inventory]][[open:purchases]]",
    ],
  },
  {
    words: /GST (return|रिटर्न|রিটার্ন)/i,
    lookUp: plain("gst_status"),
    // With a `note` the other fields are not read. Otherwise a line about problems always appears,
    // and an empty list of warnings simply adds nothing after it; of a longer one, the first three
    // are shown.
    answer: ({ note, dueDates, lastMonth, gstr1WarningsLastMonth: warnings }: Gst) =>
      note
        ? [note, "[[open:settings]]"]
        : [
            ...dueDates.map(({ ret, due }) => `- **${ret}** is due on ${due}.`),
            `Last month: ${rupees(lastMonth.gstOnSales)} GST on sales, ${rupees(lastMonth.itcFromPurchases)} input credit.`,
            warnings.length > 0 ? "Problems in last month's bills:" : "No problems in last month's bills.",
            ...warnings.slice(0, 3).map((warning) => `- ${warning}`),
            "[[open:reports]]",
          ],
  },
  {
    words: /unusual|अजीब|অস্বাভাবিক|वेगळे/i,
    lookUp: plain("unusual_activity"),
    // The lookup sends no dates, so the 7 days in the text have to agree with the span that the
    // device looks at.
    answer: ({ deletes, failedActions, lateNightActivity, bouncedCheques }: Unusual) => [
      "Listed for the last 7 days:",
      `- Deletions: **${deletes.length}**`,
      `- Failed actions: **${failedActions.length}**`,
      `- Actions late at night: **${lateNightActivity.length}**`,
      `- Bounced cheques: **${bouncedCheques.length}**`,
      "[[open:audit]]",
    ],
  },
];
