import { MessageCircle } from "lucide-react";
import { waLink } from "@/base/links";

interface WhatsAppLinkProps {
  phone?: string;
  text: string;
  label: string;
  /** Shows the label beside the icon. */
  worded?: boolean;
}

/** Opens a member's chat with a text; nothing for a member without a phone. */
export function WhatsAppLink({ phone, text, label, worded }: WhatsAppLinkProps) {
  if (!phone) return null;
  return (
    <a
      className="btn btn-quiet"
      href={waLink(phone, text)}
      target="_blank"
      rel="noreferrer"
      {...(!worded && { "aria-label": label, title: label })}
    >
      <MessageCircle />
      {worded && label}
    </a>
  );
}
