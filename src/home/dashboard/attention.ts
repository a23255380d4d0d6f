import { IS_HATU } from "@/base/config";
import { fmtDate } from "@/base/dates";
import { dealReceived } from "@/base/deals";
import { byText } from "@/base/lists";
import { inr } from "@/base/money";
import { recurDue } from "@/base/recurring";
import { fill } from "@/language/fill";
import type { TextKey } from "@/language/texts";
import type { BusinessDocument } from "@/store/records/document";
import type { Product } from "@/store/records/stock";
import { NEW_BILL } from "./edition";
import { isOut } from "./lists";

/** Something that should be seen to today: on the screen that it leads to, or by paying a running cost. */
export type AttentionItem = { id: string; tone: "red" | "amber"; title: string; sub: string } & (
  { to: string } | { pay: { billId: string; periodKey: string; dueDate: string } }
);

/** How the day stands. */
export interface Day extends Pick<BusinessDocument, "deals" | "recurring"> {
  today: string;
  billsToday: number;
  reorder: readonly Product[];
  /** The active staff, today's marks, and those of them that say absent. */
  roster: { size: number; marked: number; absent: number };
}

type Texts = (key: TextKey) => string;

/** What needs attention, in the order in which it is shown. */
export function attentionList(day: Day, t: Texts, isHatu = IS_HATU): AttentionItem[] {
  const checks = isHatu ? [noSale, attendance, billsDue] : [lowStock, noSale, attendance, openDeals, billsDue];
  return checks.flatMap((check) => check(day, t));
}

function lowStock({ reorder }: Day, t: Texts): AttentionItem[] {
  if (reorder.length === 0) return [];
  const title = fill(t(reorder.length === 1 ? "sh_1_low" : "sh_n_low"), { n: reorder.length, name: reorder[0].name });
  const first = reorder.slice(0, 2).map(({ name, stock }) => `${name} — ${stock}`);
  return [{ id: "stock", tone: reorder.some(isOut) ? "red" : "amber", title, sub: first.join(", "), to: "/inventory" }];
}

function noSale({ billsToday }: Day, t: Texts): AttentionItem[] {
  if (billsToday > 0) return [];
  return [{ id: "nosales", tone: "amber", title: t("db_no_sale_today"), sub: t("sh_first_bill"), to: NEW_BILL.to }];
}

function attendance({ roster: { size, marked, absent } }: Day, t: Texts): AttentionItem[] {
  const to = "/attendance";
  if (size > 0 && absent > 0) {
    const title = fill(t(absent === 1 ? "sh_absent_1" : "sh_absent_n"), { n: absent });
    return [{ id: "absent", tone: "red", title, sub: fill(t("sh_roster_sub"), { n: size }), to }];
  }
  const unmarked = size - marked;
  if (unmarked <= 0) return [];
  const title = fill(t(unmarked === 1 ? "sh_unmarked_1" : "sh_unmarked_n"), { n: unmarked });
  return [{ id: "unmarked", tone: "amber", title, sub: t("sh_payroll_sub"), to }];
}

function openDeals({ deals }: Day, t: Texts): AttentionItem[] {
  const open = deals.filter(({ status }) => status === "open");
  const stuck = open.reduce((sum, deal) => sum + Math.max(0, deal.total - dealReceived(deal)), 0);
  if (!(stuck > 0)) return [];
  const title = fill(t("sh_deals_stuck"), { amount: inr(stuck) });
  return [{ id: "deals", tone: "amber", title, sub: t("sh_agree"), to: "/deals" }];
}

function billsDue({ recurring, today }: Day, t: Texts): AttentionItem[] {
  return recurring
    .filter(({ active }) => active)
    .map((bill) => ({ bill, ...recurDue(bill, today) }))
    .filter(({ state }) => state === "due" || state === "overdue")
    .sort((a, b) => byText(a.dueDate, b.dueDate))
    .slice(0, 2)
    .map(({ bill, state, dueDate, periodKey }) => ({
      id: `due_${bill.id}`,
      tone: state === "overdue" ? "red" : "amber",
      title: `${bill.label} · ${inr(bill.amount)}`,
      sub:
        dueDate === today ? t("db_due_today") : `${state === "overdue" ? "Overdue since" : "Due"} ${fmtDate(dueDate)}.`,
      pay: { billId: bill.id, periodKey, dueDate },
    }));
}
