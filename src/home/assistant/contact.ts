import { APP_NAME, SUPPORT_EMAIL, SUPPORT_WHATSAPP } from "@/base/config";
import { urlText, waLink } from "@/base/links";

export type ContactKind = "support" | "bug";

/** Whether this build names any way to reach the maker. */
export const CAN_CONTACT = Boolean(SUPPORT_EMAIL || SUPPORT_WHATSAPP);

/** A chat with the maker that begins with this text; empty in a build without the number. */
const chatWithMaker = (text: string) => SUPPORT_WHATSAPP && waLink(SUPPORT_WHATSAPP, text);

/** Where to ask the maker for help or to report a bug; a link is empty when the build does not name its address. */
export function contactLinks(kind: ContactKind) {
  const isBug = kind === "bug";
  const subject = `${APP_NAME} ${isBug ? "bug report" : "support request"}`;
  return {
    whatsApp: chatWithMaker(isBug ? `Hi! I found a bug in ${APP_NAME}: ` : `Hi! I need help with ${APP_NAME}.`),
    email: SUPPORT_EMAIL && `mailto:${SUPPORT_EMAIL}?subject=${urlText(subject)}`,
  };
}

/** Takes a question that the bot could not answer to the maker. */
export const askMakerLink = (question: string) => chatWithMaker(`Hi! I need help with ${APP_NAME}: ${question}`);
