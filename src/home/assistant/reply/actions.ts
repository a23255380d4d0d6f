import { todayISO } from "@/base/dates";
import { urlText, waLink } from "@/base/links";
import { fill } from "@/language/fill";
import type { TextKey } from "@/language/texts";
import { reminderText } from "@/money/shared/reminderText";
import { mayOpen } from "@/navigation/routePermissions";
import type { BizState } from "@/store/bizState";
import { collectionOf } from "@/store/parties/collections";
import { partyDue } from "@/store/parties/dues";
import { goneDebtors } from "@/store/parties/goneDebtors";
import { recordsOf } from "@/store/parties/matching";
import { isInScope, salesmanScope } from "@/store/parties/salesmanScope";
import type { Contact } from "@/store/records/parties";
import { findByName } from "../../insights/findByName";
import type { ActionTag } from "./tags";

type Translate = (key: TextKey) => string;

/** A button under a reply: it leads to a page, which may be a party's khata, or reminds a party. */
export type Action = { label: string; to: string; party?: Contact } | { label: string; remind: Contact };

const SCREEN_MAP = new Map<string, [route: string, label: TextKey]>([
  ["home", ["/", "home"]],
  ["invoices", ["/invoices", "invoices"]],
  ["orders", ["/orders", "ai_scr_orders"]],
  ["inventory", ["/inventory", "nav_inventory"]],
  ["purchases", ["/purchases", "ai_scr_purchases"]],
  ["khata", ["/crm?tab=khata", "ai_scr_khata"]],
  ["bank", ["/bank", "ai_scr_bank"]],
  ["reports", ["/reports", "reports"]],
  ["analytics", ["/analytics", "nav_analytics"]],
  ["expenses", ["/expenses", "nav_expenses"]],
  ["staff", ["/staff", "staff"]],
  ["attendance", ["/attendance", "attendance"]],
  ["salary", ["/salary", "salary"]],
  ["audit", ["/audit", "ai_scr_audit"]],
  ["settings", ["/settings", "settings"]],
  ["updates", ["/settings/updates", "upd_title"]],
]);

/** Those whose khata the person at work may open, and so may remind: all parties and debtors, or a salesman's own. */
export function partiesWithin(state: Pick<BizState, "session" | "contacts" | "sales">): Contact[] {
  const { session, contacts } = state;
  if (!mayOpen(session, "/crm")) return [];
  const scope = salesmanScope(session, contacts);
  return scope ? contacts.filter((party) => isInScope(party, scope)) : [...contacts, ...goneDebtors(state)];
}

/** The button for a tag; none for a screen or party that is not known. */
export function resolveAction({ kind, arg }: ActionTag, parties: readonly Contact[], t: Translate): Action | undefined {
  if (kind === "open") {
    const screen = SCREEN_MAP.get(arg.toLowerCase());
    return screen && { label: t(screen[1]), to: screen[0] };
  }
  const { hit } = findByName(parties, arg);
  if (!hit) return undefined;
  return kind === "khata"
    ? { label: fill(t("ai_act_khata"), { name: hit.name }), to: `/crm?tab=khata&party=${urlText(hit.id)}`, party: hit }
    : { label: fill(t("ai_act_remind"), { name: hit.name }), remind: hit };
}

/** The WhatsApp link that reminds a party to pay, or the note that says why there is none. */
export function reminderFor(
  party: Contact,
  { sales, contacts, business }: Pick<BizState, "sales" | "contacts" | "business">,
  t: Translate,
  today = todayISO(),
): { link: string } | { note: string } {
  const { name, phone } = party;
  const own = recordsOf(party, sales, contacts);
  const due = partyDue(party, own);
  if (due <= 0) return { note: fill(t("ai_no_due"), { name }) };
  if (!phone) return { note: fill(t("ai_no_phone"), { name }) };
  return { link: waLink(phone, reminderText(name, due, collectionOf(party, own, today), business, today)) };
}
