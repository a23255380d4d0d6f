import { APP_NAME, SUPPORT_EMAIL, WEBSITE_BASE } from "@/base/config";
import { mailto } from "@/base/links";
import { UNREADABLE } from "@/base/reply";
import { isEmail } from "@/base/typed";
import { membersOf, textOf } from "@/base/unknown";
import type { Network, Platform } from "./platform";

interface EmailOptions {
  html?: string;
  replyTo?: string;
  /** Send from the owner's own mailbox, since the text is not one of the program's ready-made ones. */
  custom?: boolean;
}

export interface EmailResult {
  ok: boolean;
  /** "mailto": let the user's own mail program send it, through `href`. */
  via: "app" | "mailto";
  href: string;
  error?: string;
  /** The owner's own mailbox would help; it is linked in the settings. */
  needOwner?: boolean;
}

/** The owner's mailbox, as the business profile holds it. */
export interface Mailbox {
  smtpUser?: string;
  smtpPass?: string;
}

/** Whether the server that serves the program has a mailbox to send from, and which. */
export interface MailStatus {
  configured: boolean;
  from: string;
}

/** Asks that server. A plain file server knows no such address, which counts as no mailbox. */
export async function mailStatus(network: Network): Promise<MailStatus> {
  try {
    const { configured, from } = (await (await network.request("/api/send-email")).json()) as Record<string, unknown>;
    return { configured: configured === true, from: textOf(from) };
  } catch {
    return { configured: false, from: "" };
  }
}

/** Sends e-mail through the maker's website. `mailbox` is read anew for each mail. */
export function createMailer(platform: Platform, mailbox: () => Mailbox, website = WEBSITE_BASE) {
  /** Sends one mail. Never throws; every result carries a link that opens the user's mail program instead. */
  async function sendAppEmail(
    to: string,
    subject: string,
    text: string,
    { html, replyTo, custom }: EmailOptions = {},
  ): Promise<EmailResult> {
    const href = mailto(to, subject, text);
    const smtp = custom ? ownMailbox(mailbox()) : undefined;
    if (smtp === null)
      return { ok: false, via: "app", href, error: "Link your email to send custom mails", needOwner: true };
    if (!website) return { ok: false, via: "mailto", href, error: "No connection" };

    try {
      const token = await platform.signIn.idToken().catch(() => null);
      const response = await platform.network.request(`${website}/api/send-email`, {
        method: "POST",
        headers: { "Content-Type": "application/json", ...(token && { Authorization: `Bearer ${token}` }) },
        body: JSON.stringify({ to, subject, text, html, replyTo, smtp }),
        // A mail server takes its time, and giving up early would send the mail twice.
        timeout: 60_000,
      });
      const reply = membersOf(await response.json().catch(() => ({ error: response.ok && UNREADABLE })));
      const error = textOf(reply.error);

      if (response.ok && reply.ok === true) return { ok: true, via: "app", href };
      if (response.status === 429)
        return { ok: false, via: "mailto", href, error: error || "Hourly limit reached", needOwner: true };
      return { ok: false, via: "mailto", href, error: error || `Server ${response.status}` };
    } catch {
      return { ok: false, via: "mailto", href, error: "No connection" };
    }
  }

  /** Welcomes the owner of a new business; nothing is said when it cannot be sent. */
  function sendWelcomeEmail(email: string, businessName: string, ownerName: string): void {
    if (!isEmail(email)) return;
    const lines = [
      `Hi ${ownerName},`,
      `Welcome to ${APP_NAME}! "${businessName}" is set up and ready.`,
      "Quick start: add products/services, mark daily attendance, record your first sale.",
      "Stay safe: turn on automatic backup in Settings (cloud and PC folder), and note your owner PIN somewhere safe. It cannot be retrieved.",
      `Need help? Ask Ravel, the assistant in the app${SUPPORT_EMAIL && `, or write to ${SUPPORT_EMAIL}`}.`,
      `Team ${APP_NAME}`,
    ];
    void sendAppEmail(email, `Welcome to ${APP_NAME}, ${businessName}!`, lines.join("\n\n"));
  }

  return { sendAppEmail, sendWelcomeEmail };
}

/** The mailbox to send from, or null when it is not filled in. Mail providers show the password in groups, with blanks. */
export function ownMailbox({ smtpUser = "", smtpPass = "" }: Mailbox) {
  const user = smtpUser.trim();
  const pass = smtpPass.replace(/\s/g, "");
  return isEmail(user) && pass.length >= 8 ? { user, pass } : null;
}
