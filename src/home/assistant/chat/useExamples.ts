import { Bug, ChartColumn, FileText, IndianRupee, ListChecks, type LucideIcon } from "lucide-react";
import { MessageCircle, ShoppingCart, TriangleAlert } from "lucide-react";
import { WEBSITE_BASE } from "@/base/config";
import type { TextKey } from "@/language/texts";
import { useT } from "@/language/useT";
import { CAN_CONTACT, type ContactKind } from "../contact";
import { useChat } from "./useChat";

const EXAMPLES: { key: TextKey; Icon: LucideIcon; contact?: ContactKind }[] = [
  { key: "ai_ex_brief", Icon: ListChecks },
  { key: "ai_ex_month", Icon: ChartColumn },
  { key: "ai_ex_collect", Icon: IndianRupee },
  { key: "ai_ex_reorder", Icon: ShoppingCart },
  { key: "ai_ex_gstcheck", Icon: FileText },
  { key: "ai_ex_unusual", Icon: TriangleAlert },
  { key: "hlp_contact_q", Icon: MessageCircle, contact: "support" },
  { key: "hlp_bug_q", Icon: Bug, contact: "bug" },
];

/** The example questions that this build can answer. */
export function useExamples() {
  const t = useT();
  const chat = useChat();
  return EXAMPLES.filter(({ contact }) => (contact ? CAN_CONTACT : WEBSITE_BASE)).map(({ key, Icon, contact }) => ({
    text: t(key),
    Icon,
    pick: () => (contact ? chat.askForContact(contact, t(key)) : void chat.send(t(key))),
  }));
}
