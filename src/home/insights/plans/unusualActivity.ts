import { addDays, todayISO } from "@/base/dates";
import { byText, sumOf } from "@/base/lists";
import type { AuditEntry } from "@/store/records/activity";
import type { BusinessDocument } from "@/store/records/document";
import type { Invoice } from "@/store/records/sales";
import { activityRow, dayOf, hasFailed, localTime } from "../activity";
import { bouncedSince, chequesGiven, chequesReceived } from "../cheques";
import { changePct, countsBy, whole } from "../figures";
import { netSales } from "../trade";

/** What deserves a second look in the last few days. The sales always compare two whole weeks. */
export function unusualActivity(state: BusinessDocument, now = new Date(), days = 7) {
  const today = todayISO(now);
  const from = addDays(today, 1 - days);
  const entries = state.auditLogs.filter((entry) => dayOf(entry) >= from);
  const rowsOf = (isPicked: (entry: AuditEntry) => boolean) =>
    entries
      .filter(isPicked)
      .map(activityRow)
      .sort((a, b) => byText(b.at, a.at))
      .slice(0, 12);
  const last = netSales(state, addDays(today, -6), today);
  const previous = netSales(state, addDays(today, -13), addDays(today, -7));

  return {
    lastDays: days,
    from,
    deletes: rowsOf(({ action }) => /delete|remove|void|cancel/i.test(action)),
    failedActions: rowsOf(hasFailed),
    lateNightActivity: rowsOf(isLateNight),
    invoicesWithDiscountOver15Pct: state.invoices
      .filter(({ date }) => date >= from)
      .map(discountRow)
      .filter(({ discountPct }) => discountPct >= 15)
      .slice(0, 10),
    bouncedCheques: bouncedSince([...chequesReceived(state), ...chequesGiven(state)], from),
    sales: {
      last7Days: whole(last),
      previous7Days: whole(previous),
      changePct: previous > 0 ? changePct(last, previous) : undefined,
    },
    actionsByPerson: countsBy(entries, (entry) => entry.actorName),
  };
}

function isLateNight({ timestamp }: AuditEntry): boolean {
  const hour = parseInt(localTime(timestamp).slice(11, 13), 10);
  return hour >= 22 || hour < 6;
}

function discountRow({ no, date, billTo, items }: Invoice) {
  const gross = sumOf(items, (item) => item.qty * item.rate);
  const discount = sumOf(items, (item) => item.discount);
  const discountPct = gross ? whole((discount * 1000) / gross) / 10 : 0;
  return { no, date, party: billTo, discountPct, discount: whole(discount) };
}
