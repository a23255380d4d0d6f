import { fmtDate } from "@/base/dates";
import { inr } from "@/base/money";
import { recurDue } from "@/base/recurring";
import { fill } from "@/language/fill";
import type { TextKey } from "@/language/texts";
import { isPermitted } from "@/navigation/permissions";
import { ROUTE_PERMS } from "@/navigation/routePermissions";
import { type AssetDue, assetDues } from "@/store/assets/depreciation";
import { isNobody, nameKey, partyFinder, phoneKey } from "@/store/parties/matching";
import { openBills } from "@/store/parties/openBills";
import type { BusinessDocument } from "@/store/records/document";
import type { Session } from "@/store/session/sessionFields";

/** Something that needs the owner now. */
export interface Alert {
  id: string;
  kind: "stock" | "credit" | "absent" | "bill" | "asset";
  urgent: boolean;
  title: string;
  sub: string;
  /** The page that deals with it. */
  href: string;
}

export type AlertRecords = Pick<
  BusinessDocument,
  "sales" | "contacts" | "products" | "staff" | "attendance" | "recurring" | "assets"
>;

const DAYS_AHEAD = 7;

type Translate = (key: TextKey) => string;

/** Everything on a day that needs whoever is at work, in the order of the list. */
export function alertsOf(records: AlertRecords, session: Session | null, today: string, t: Translate): Alert[] {
  const alerts = [
    ...lowStock(records, t),
    ...unpaidCredit(records, t),
    ...absentStaff(records, today, t),
    ...recurringBills(records, today),
    ...assetDues(records.assets, today, DAYS_AHEAD).map((due) => assetRenewal(due, t)),
  ];
  // Amounts of a page that is closed to a staff member are not for him either.
  return alerts.filter(({ href }) => isPermitted(session, ROUTE_PERMS[href] ?? ""));
}

function lowStock({ products }: AlertRecords, t: Translate): Alert[] {
  const low = products.filter(
    ({ kind, status, stock, lowAt }) =>
      kind === "product" && status !== "archived" && lowAt !== undefined && stock <= lowAt,
  );
  if (low.length === 0) return [];
  return [
    {
      id: "stock",
      kind: "stock",
      urgent: low.some(({ stock }) => stock <= 0),
      title: low.length === 1 ? fill(t("sh_1_low"), { name: low[0]!.name }) : fill(t("sh_n_low"), { n: low.length }),
      sub: low.slice(0, 2).map(({ name, stock }) => `${name} — ${stock} left`).join(", "), // prettier-ignore
      href: "/inventory",
    },
  ];
}

function unpaidCredit({ sales, contacts }: AlertRecords, t: Translate): Alert[] {
  const partyOf = partyFinder(contacts);
  const customers = new Set<string>();
  let amount = 0;
  let oldest = "";
  for (const { sale, balance } of openBills(sales).flat()) {
    amount += balance;
    const { id, customer, custPhone } = sale;
    const unknown = phoneKey(custPhone) || (isNobody(customer) ? id : nameKey(customer));
    customers.add(partyOf(sale)?.id ?? unknown);
    if (!oldest || sale.date < oldest) oldest = sale.date;
  }
  if (customers.size === 0) return [];
  const title = fill(t("sh_unpaid_credit"), { amount: inr(amount) });
  const sub = fill(t("sh_udhar_sub"), { n: customers.size, date: fmtDate(oldest) });
  return [{ id: "udhar", kind: "credit", urgent: false, title, sub, href: "/sales" }];
}

function absentStaff({ staff, attendance }: AlertRecords, today: string, t: Translate): Alert[] {
  const n = attendance.filter(({ date, status }) => date === today && status === "absent").length;
  if (n === 0 || !staff.some(({ status }) => status === "active")) return [];
  const title = fill(t(n === 1 ? "sh_absent_1" : "sh_absent_n"), { n });
  return [{ id: "absent", kind: "absent", urgent: true, title, sub: fmtDate(today), href: "/attendance" }];
}

function recurringBills({ recurring }: AlertRecords, today: string): Alert[] {
  return recurring.flatMap((bill) => {
    if (!bill.active) return [];
    const { state, dueDate } = recurDue(bill, today);
    if (state !== "due" && state !== "overdue") return [];
    const urgent = state === "overdue";
    const title = `${bill.label} · ${inr(bill.amount)}`;
    const sub = `${urgent ? "Overdue since" : "Due"} ${fmtDate(dueDate)}`;
    return [{ id: `due_${bill.id}`, kind: "bill" as const, urgent, title, sub, href: "/expenses" }];
  });
}

function assetRenewal({ asset, kind, date, daysLeft }: AssetDue, t: Translate): Alert {
  const when = () => {
    if (daysLeft < 0) return fill(t("as_overdue_short"), { n: -daysLeft });
    if (daysLeft === 0) return t("as_today");
    return `${fmtDate(date)} · ${fill(t("as_in_days"), { n: daysLeft })}`;
  };
  return {
    id: `asset_${asset.id}_${kind}`,
    kind: "asset",
    urgent: daysLeft < 0,
    title: `${asset.name} · ${t(`as_due_${kind}`)}`,
    sub: when(),
    href: "/assets",
  };
}
