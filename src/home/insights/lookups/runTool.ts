import { todayISO } from "@/base/dates";
import type { Books } from "@/store/books/createBooks";
import type { BusinessDocument } from "@/store/records/document";
import { textToSend } from "../noPhones";
import { collectionPlan } from "../plans/collectionPlan";
import { dailyBrief } from "../plans/dailyBrief";
import { gstStatus } from "../plans/gstStatus";
import { reorderPlan } from "../plans/reorderPlan";
import { unusualActivity } from "../plans/unusualActivity";
import { partyAccount, supplierAccount } from "./accounts";
import { invoiceFacts } from "./invoice";
import { itemFacts } from "./item";
import { activityBetween, expensesBetween, type Period, salesBetween } from "./periods";
import { assetRegister, staffAttendance } from "./registers";

/** A look-up that the assistant asks for. It comes from outside, so its arguments may be anything. */
export interface ToolCall {
  id?: string;
  name: string;
  args?: Record<string, unknown>;
}

const LONGEST = 6000;
const DATE = /^\d{4}-\d{2}-\d{2}$/;

/** Answers one look-up from the books, as JSON text that is cut when it gets too long. It never throws. */
export function runTool(state: BusinessDocument, call: ToolCall, now = new Date(), books?: Books): string {
  try {
    return textToSend(lookUp(state, call, now, books)).slice(0, LONGEST);
  } catch {
    return JSON.stringify({ error: "This lookup failed on the device." });
  }
}

function lookUp(state: BusinessDocument, { name, args }: ToolCall, now: Date, books?: Books): object {
  const today = todayISO(now);
  const text = (key: string) => String((args?.[key] as string | undefined) ?? "");
  const days = (usual: number, most: number) => Math.min(Math.max(Number(text("days")) || usual, 1), most);
  const inPeriod = (answer: (period: Period) => object) => {
    const [from, to] = [text("from"), text("to")].sort();
    return DATE.test(from) && DATE.test(to) ? answer({ from, to }) : { error: "from and to must be YYYY-MM-DD dates." };
  };

  switch (name) {
    case "party_ledger":
      return partyAccount(state, text("name"), today);
    case "supplier_ledger":
      return supplierAccount(state, text("name"));
    case "product":
      return itemFacts(state, text("name"), today);
    case "invoice":
      return invoiceFacts(state, text("number"));
    case "sales_between":
      return inPeriod((period) => salesBetween(state, period));
    case "expenses_between":
      return inPeriod((period) => expensesBetween(state, period));
    case "activity_log":
      return inPeriod((period) => activityBetween(state, period, text("search")));
    case "staff_attendance":
      return staffAttendance(state, text("month"), today);
    case "assets":
      return assetRegister(state, text("search"), today);
    case "daily_brief":
      return { today, items: dailyBrief(state, now, books) };
    case "collection_plan":
      return collectionPlan(state, now, books);
    case "reorder_plan":
      return reorderPlan(state, now, days(14, 90));
    case "gst_status":
      return gstStatus(state, now);
    case "unusual_activity":
      return unusualActivity(state, now, days(7, 60));
    default:
      return { error: "Unknown lookup." };
  }
}
