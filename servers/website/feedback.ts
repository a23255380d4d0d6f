/*
 * Keeps feedback inboxes and takes in the messages that visitors post to them. Owners prove
 * themselves by account or by a device secret: callerOf turns a request into an Owner, and
 * ownInbox compares that with the inbox. Visitors need only the code in the address, which leads
 * them to the form or on to a Google link. Settings and messages are checked by settingsOf and
 * messageOf before anything is stored in the shared list.
 */
import { createHash, randomBytes, randomUUID } from "node:crypto";
import { Hono } from "hono";
import { chunksOf, readJson } from "../api/http/body.ts";
import { type Fields, filled, text } from "../api/http/input.ts";
import { badInput, notFound, Refusal, tooMany } from "../api/http/refusal.ts";
import { feedbackPage, PAGE_POLICY } from "./feedbackPage.ts";
import type { Services } from "./services.ts";

const MOST_MESSAGES = 1000;
/**
 * Leaves room for form encoding, where a character of three UTF-8 bytes takes nine: a note of 2000
 * such characters comes to 18,000.
 */
const LARGEST_FORM = 32_000;

interface Owner {
  /** Empty without an account. */
  uid: string;
  /** Of the device's secret; empty without one. */
  digest: string;
}

export interface Inbox extends Owner {
  code: string;
  name: string;
  message: string;
  mode: "form" | "google";
  googleUrl: string;
  /** Newest first. */
  items: ReturnType<typeof messageOf>[];
}

/** The feedback inboxes, for their owners, and the page that a QR leads to, for everybody. */
export function feedbackRoutes({ accountOf, keep }: Services) {
  const inboxes = keep<Inbox>("inboxes");

  // An account, a secret or both will do, and an inbox made with both opens later to either. A
  // request that carries the authorization header must pass accountOf; a valid secret does not
  // make up for a failed login.
  async function callerOf(request: Request, secret: unknown): Promise<Owner> {
    const account = request.headers.has("authorization")
      ? await accountOf(request).catch(() => Promise.reject(new Refusal(401, "SIGNED_OUT", "Login expired.")))
      : undefined;
    const proof = text(secret ?? "", "ownerSecret");
    // A secret of 31 characters or fewer counts as none, so without an account it ends in the
    // refusal below.
    const digest = proof.length >= 32 ? createHash("sha256").update(proof).digest("hex") : "";
    if (!account && !digest) throw new Refusal(401, "SIGNED_OUT", "Login required.");
    return { uid: account?.uid ?? "", digest };
  }

  function inboxOf(code: unknown): Inbox {
    const inbox = inboxes.find((each) => each.code === code);
    if (!inbox) throw notFound("There is no such feedback link.");
    return inbox;
  }

  function ownInbox({ uid, digest }: Owner, code: unknown): Inbox {
    const inbox = inboxOf(code);
    // The checks for empty values matter: two owners without an account both have an empty uid,
    // and comparing those alone would open each one's inbox to the other.
    if ((uid && uid === inbox.uid) || (digest && digest === inbox.digest)) return inbox;
    throw new Refusal(403, "FORBIDDEN", "This inbox is not yours.");
  }

  const policy = { "content-security-policy": PAGE_POLICY };
  return new Hono()
    .post("/api/feedback/inbox", async (c) => {
      const body = await readJson(c.req.raw);
      const owner = await callerOf(c.req.raw, body.ownerSecret);
      const code = randomBytes(6).toString("hex");
      // The arguments are evaluated before the push, so a missing name or a bad link stores
      // nothing.
      inboxes.push({ code, ...owner, name: filled(body.name, "name"), ...settingsOf(body), items: [] });
      return c.json({ ok: true, code });
    })
    .put("/api/feedback/inbox", async (c) => {
      const body = await readJson(c.req.raw);
      // Writes into the kept object itself. All three settings are replaced together: a body
      // without a message empties it, and one without a mode goes back to the form.
      Object.assign(ownInbox(await callerOf(c.req.raw, body.ownerSecret), body.code), settingsOf(body));
      return c.json({ ok: true });
    })
    .get("/api/feedback/messages", async (c) => {
      const { items } = ownInbox(await callerOf(c.req.raw, c.req.query("secret")), c.req.query("code"));
      return c.json({ ok: true, items });
    })
    .get("/f/:code", (c) => {
      const inbox = inboxOf(c.req.param("code"));
      if (inbox.mode === "google") return c.redirect(new URL(inbox.googleUrl));
      return c.html(feedbackPage(inbox, c.req.query("sent") !== undefined), 200, policy);
    })
    .post("/f/:code", async (c) => {
      const { code, items } = inboxOf(c.req.param("code"));
      const message = messageOf(await readForm(c.req.raw));
      // With 999 messages one more is accepted; from 1000 on the inbox refuses and keeps what it
      // has.
      if (items.length >= MOST_MESSAGES) throw tooMany("This inbox is full.");
      items.unshift(message);
      // So that loading the page again sends nothing twice.
      return c.redirect(`/f/${code}?sent`, 303);
    });
}

function settingsOf(body: Fields): Pick<Inbox, "message" | "mode" | "googleUrl"> {
  const mode = body.mode === "google" ? "google" : "form";
  const googleUrl = text(body.googleUrl ?? "", "googleUrl", 2000);
  // The link is checked only when it will be used. The redirect of the page builds a URL from it,
  // which would throw on an address that cannot be parsed.
  if (mode === "google" && !(googleUrl.startsWith("https://") && URL.canParse(googleUrl)))
    throw badInput("The Google link must be an address that starts with https://.");
  return { message: text(body.message ?? "", "message"), mode, googleUrl };
}

async function readForm(request: Request): Promise<Fields> {
  const chunks: Buffer[] = [];
  for await (const chunk of chunksOf(request, LARGEST_FORM)) chunks.push(chunk);
  // If a field is sent twice, the last value wins.
  return Object.fromEntries(new URLSearchParams(Buffer.concat(chunks).toString()));
}

function messageOf(form: Fields) {
  // Form values arrive as text, so "4" becomes 4. A missing rating becomes NaN and "4.5" stays a
  // fraction; neither is in the list, so both are refused.
  const rating = Number(form.rating);
  if (![1, 2, 3, 4, 5].includes(rating)) throw badInput("rating must be 1 to 5.");
  return {
    id: randomUUID(),
    name: filled(form.name, "name", 100),
    rating,
    note: text(form.note ?? "", "note", 2000),
    email: text(form.email ?? "", "email", 254) || undefined,
    phone: text(form.phone ?? "", "phone", 20) || undefined,
    created_at: new Date().toISOString(),
  };
}
