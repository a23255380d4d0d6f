import { randomInt } from "node:crypto";
import { addressOf, type Account } from "../access/identity.ts";
import type { Sql } from "../database/database.ts";
import { filled, text, type Fields } from "../http/input.ts";
import { Refusal } from "../http/refusal.ts";
import { randomId } from "../sealing.ts";
import { MINUTE, type Services } from "../services.ts";
import { requireBelowLimit, tally } from "./limits.ts";

const LIFE = 5 * MINUTE;
const TRIES = 5;

interface Order {
  to: string;
  /** The one thing that the code is good for. */
  subject: string;
  /** Completes "Enter this code to …". */
  reason: string;
  /** What the app calls itself. */
  app: unknown;
}

/** "ravi@example.com" as "r***@example.com". */
export const masked = (email: string) => email.replace(/^(.)[^@]*/u, "$1***");

// The sender chooses the name, and anyone can sign up with another's address: it must not carry a link or a message.
const appName = (app: unknown) => (typeof app === "string" && /^[A-Za-z ]{1,20}$/.test(app) ? app : "Hatu Vesk");

/** Six-digit codes by mail. */
export function createCodes({ database, sealing, mailer }: Services) {
  /** Mails a new code and says where it went. */
  async function send(account: Account, { to, subject, reason, app }: Order) {
    const otpId = randomId();
    const code = String(randomInt(1_000_000)).padStart(6, "0");
    await database.transaction(async (sql) => {
      await requireBelowLimit(sql, account, "mail");
      await tally(sql, account, "mail", otpId);
      const row = [otpId, account.uid, subject, addressOf(sealing, to), sealing.digest("code", otpId, code)];
      await sql.query("insert into codes values ($1, $2, $3, $4, $5, 0, $6)", [...row, Date.now() + LIFE]);
    });

    try {
      await mailer.send({
        to,
        subject: `Your ${appName(app)} code`,
        text: `${code}\n\nEnter this code to ${reason}. It is valid for five minutes.\nIf you did not ask for it, give it to nobody.`,
      });
    } catch (error) {
      console.error(`A mail was not sent: ${(error as Error).message}`);
      for (const table of ["codes", "tallies"]) await database.query(`delete from ${table} where id = $1`, [otpId]);
      throw new Refusal(502, "MAIL_FAILED", "The mail could not be sent. Try again.");
    }
    return { otpId, to: masked(to) };
  }

  /** Spends one try, inside a `guess`. A right code is used up, and gives the digest of the address that it went to. */
  async function redeem(sql: Sql, account: Account, subject: string, body: Fields): Promise<string | undefined> {
    const otpId = filled(body.otpId, "otpId");
    const [tried] = await sql.query<{ address: string; digest: string }>(
      `update codes set tries = tries + 1
       where id = $1 and account = $2 and subject = $3 and tries < ${TRIES} and until >= $4 returning address, digest`,
      [otpId, account.uid, subject, Date.now()],
    );
    if (tried?.digest !== sealing.digest("code", otpId, text(body.code, "code").trim())) return undefined;
    await sql.query("delete from codes where id = $1", [otpId]);
    return tried.address;
  }

  return { send, redeem };
}
