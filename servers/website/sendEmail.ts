import { Hono } from "hono";
import { readJson } from "../api/http/body.ts";
import { email, record, text } from "../api/http/input.ts";
import { tooMany } from "../api/http/refusal.ts";
import { HOUR, MB } from "../api/services.ts";
import type { Services } from "./services.ts";

/** Mails that one account may send in an hour, unless they leave from its own mailbox. */
const SHARED_AN_HOUR = 20;

export interface KeptMail {
  /** The account that sent it; empty without one. */
  uid: string;
  at: number;
  to: string;
  subject: string;
  text: string;
  html: string;
  replyTo: string;
  /** The owner's own mailbox; empty for the shared one. Its password is not kept. */
  from: string;
}

/** Takes mails and keeps them. None is sent. */
export function sendEmailRoutes({ accountOf }: Services, mails: KeptMail[]) {
  return new Hono().post("/", async (c) => {
    const { uid } = c.req.header("authorization") ? await accountOf(c.req.raw) : { uid: "" };
    const body = await readJson(c.req.raw, 8 * MB);
    const mail: KeptMail = {
      uid,
      at: Date.now(),
      to: email(body.to, "to"),
      subject: text(body.subject, "subject", 1000),
      text: text(body.text, "text", MB),
      html: text(body.html ?? "", "html", 4 * MB),
      replyTo: text(body.replyTo ?? "", "replyTo", 254),
      from: body.smtp ? email(record(body.smtp, "smtp").user, "smtp.user") : "",
    };
    const shared = mails.filter((kept) => kept.uid === uid && !kept.from && kept.at > mail.at - HOUR);
    if (!mail.from && shared.length >= SHARED_AN_HOUR) throw tooMany("Hourly limit reached");
    mails.push(mail);
    return c.json({ ok: true });
  });
}
