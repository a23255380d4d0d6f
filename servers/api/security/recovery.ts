/*
 * Stores a sealed recovery key for each business of an account and gives it back after a question,
 * a mailed code, or both. Setup writes the record, start opens a challenge, verify marks a passed
 * factor on the challenge's row, and complete deletes that row and returns the key. The row
 * carries the progress between requests, while method and key are read anew from the set-up each
 * time. Setup, verify and complete lock the account first, so they take turns.
 */
import { lockAccount } from "../access/access.ts";
import type { Account } from "../access/identity.ts";
import type { Sql } from "../database/database.ts";
import { readJson } from "../http/body.ts";
import { email, filled, list, type Fields } from "../http/input.ts";
import { badInput, notFound, Refusal } from "../http/refusal.ts";
import { randomId, type Sealing } from "../sealing.ts";
import { MINUTE, routes, type Services } from "../services.ts";
import { createCodes, masked } from "./codes.ts";
import { guess } from "./limits.ts";

/**
 * Counted from the start of the challenge; passing a factor does not extend it.
 */
const LIFE = 15 * MINUTE;

/** How one business's owner gets back in after forgetting his PIN. */
interface SetUp {
  /**
   * Decides which of the two flags of a challenge must be true before the key is released.
   */
  method: "question" | "otp" | "both";
  /** Empty for the method "otp". The app sends a slow digest of each answer, of which this is a digest again. */
  questions: { id: string; answer: string }[];
  /** Empty for the method "question". */
  email: string;
  /**
   * The server makes no use of it itself: it seals it and hands it out again.
   */
  recoveryKey: string;
}

/** One attempt at it. */
interface Challenge {
  id: string;
  biz_id: string;
  /**
   * The insert leaves both flags to their column defaults, and the code only ever sets them to
   * true, so a later wrong try takes nothing back.
   */
  answered: boolean;
  code_passed: boolean;
}

/**
 * Checks the body before anything is stored. Parts that the method does not use are stored empty
 * whatever the body holds, so they cannot make two equal ways look different in `wayOf`.
 */
function setUpOf(body: Fields, sealing: Sealing): SetUp {
  const { method } = body;
  if (method !== "question" && method !== "otp" && method !== "both")
    throw badInput('method must be "question", "otp" or "both".');
  const ids = method === "otp" ? [] : list(body.questionIds, "questionIds", 10);
  const answers = method === "otp" ? [] : list(body.answers, "answers", 10);
  if (method !== "otp" && ids.length === 0) throw badInput("This method needs a question.");
  // Answers belong to questions by position. With ids ["pet"] and no answers, `answers[0]` is
  // undefined and the set-up is refused; answers beyond the last id are ignored.
  return {
    method,
    questions: ids.map((id, at) => ({ id: filled(id, "questionId"), answer: digestOf(answers[at], sealing) })),
    email: method === "question" ? "" : email(body.email, "email"),
    recoveryKey: filled(body.recoveryKey, "recoveryKey", 4096),
  };
}

/** What somebody has to pass. */
const wayOf = ({ method, questions, email }: SetUp) => JSON.stringify([method, questions, email]);
/**
 * Setup and verify must both go through this, or their digests would never match.
 */
const digestOf = (answer: unknown, sealing: Sealing) => sealing.digest("answer", filled(answer, "answer"));
/**
 * Goes into the seal as authenticated data, so a record copied to another account or business
 * fails to open. A change of this format would make the stored records unreadable.
 */
const place = (uid: string, bizId: string) => `recovery ${uid} ${bizId}`;
const timedOut = () => new Refusal(410, "EXPIRED", "This recovery has timed out. Start again.");

/** Keeps a recovery key for each business of an account, and releases it to whoever passes its method. */
export function recoveryRoutes(services: Services) {
  const { database, sealing } = services;
  const codes = createCodes(services);

  // Takes the database itself or a running transaction. Gives undefined when there is no row,
  // which setup needs for the first time.
  async function findSetUp(sql: Sql, { uid }: Account, bizId: string): Promise<SetUp | undefined> {
    const values = [uid, bizId];
    const [row] = await sql.query<{ sealed: string } | undefined>(
      "select * from recoveries where account = $1 and biz_id = $2",
      values,
    );
    return row && sealing.open(place(uid, bizId), row.sealed);
  }

  async function storedSetUp(sql: Sql, account: Account, bizId: string): Promise<SetUp> {
    const setUp = await findSetUp(sql, account, bizId);
    if (!setUp) throw notFound("PIN recovery is not set up for this business.");
    return setUp;
  }

  /** The account's running challenge of this id, or without an id its latest. */
  async function running(sql: Sql, account: Account, id: string | null) {
    // A challenge still runs in the millisecond of `until`: started at 0, it is found at 900,000
    // and gone at 900,001. The cast tells PostgreSQL the type of a parameter that may be null.
    const [challenge] = await sql.query<Challenge | undefined>(
      "select * from challenges where account = $1 and ($2::text is null or id = $2) and until >= $3 order by n desc limit 1",
      [account.uid, id, Date.now()],
    );
    // Adds the present set-up of the challenge's business, so a key stored after the start is the
    // one released.
    return challenge && { ...challenge, ...(await storedSetUp(sql, account, challenge.biz_id)) };
  }

  return routes()
    .post("/recovery/setup", async (c) => {
      const { uid } = c.var.account;
      const body = await readJson(c.req.raw);
      const bizId = filled(body.bizId, "bizId");
      const setUp = setUpOf(body, sealing);
      const sealed = sealing.seal(place(uid, bizId), setUp);
      await database.transaction(async (sql) => {
        // Must come before the read below, or two set-ups could compare themselves with the same
        // former one.
        await lockAccount(sql, c.var.account);
        // Compared after opening, because the random IV makes the sealed text differ even for
        // equal set-ups.
        const former = await findSetUp(sql, c.var.account, bizId);
        // What was passed under a former way must not release the new key. Each device that is unlocked sends the same
        // way again, and must not break off a recovery on another.
        if (!former || wayOf(former) !== wayOf(setUp))
          await sql.query("delete from challenges where account = $1 and biz_id = $2", [uid, bizId]);
        // Replaces the key even when the way is the same and running challenges are kept.
        await sql.query(
          "insert into recoveries values ($1, $2, $3) on conflict (account, biz_id) do update set sealed = $3",
          [uid, bizId, sealed],
        );
      });
      return c.json({ ok: true });
    })

    .post("/recovery/start", async (c) => {
      const bizId = filled((await readJson(c.req.raw)).bizId, "bizId");
      // Throws 404 before a challenge is stored for a business without a set-up.
      const { method, questions, email } = await storedSetUp(database, c.var.account, bizId);
      const challengeId = randomId();
      const row = [challengeId, c.var.account.uid, bizId, Date.now() + LIFE];
      // Earlier challenges stay, so several can run side by side, each with its own flags.
      await database.query("insert into challenges (id, account, biz_id, until) values ($1, $2, $3, $4)", row);
      // Just the ids leave the server, not the answer digests.
      const ids = questions.map(({ id }) => id);
      return c.json({ ok: true, challengeId, method, questions: ids, maskedEmail: masked(email) });
    })

    .post("/otp/send", async (c) => {
      const { purpose, app } = await readJson(c.req.raw);
      if (purpose !== "pin_recovery") throw badInput('purpose must be "pin_recovery".');
      // The request names no challenge, so the code belongs to the latest one.
      const challenge = await running(database, c.var.account, null);
      if (!challenge) throw timedOut();
      if (!challenge.email) throw badInput("This recovery has no e-mail address.");
      // The recipient comes from the set-up and not from the body. The subject ties the code to
      // this challenge, and verify must build the same text to redeem it.
      const order = { to: challenge.email, subject: `challenge ${challenge.id}`, reason: "set a new PIN", app };
      return c.json({ ok: true, ...(await codes.send(c.var.account, order)) });
    })

    .post("/recovery/verify", async (c) => {
      const { account } = c.var;
      const body = await readJson(c.req.raw);
      const challengeId = filled(body.challengeId, "challengeId");
      const byCode = body.otpId !== undefined;
      // A wrong try returns false, so its count is committed. A throw rolls the transaction back
      // and counts nothing.
      const ok = await guess(database, account, async (sql) => {
        const challenge = await running(sql, account, challengeId);
        // Not "wrong": the right answer would be typed again and again.
        if (!challenge) throw timedOut();
        // An unknown `questionId` finds no question, so the digest is compared with undefined and
        // the try counts as wrong.
        const right = byCode
          ? Boolean(await codes.redeem(sql, account, `challenge ${challengeId}`, body))
          : digestOf(body.answer, sealing) === challenge.questions.find(({ id }) => id === body.questionId)?.answer;
        // The column name is one of two fixed words, so nothing from the body gets into the SQL
        // text.
        const factor = byCode ? "code_passed" : "answered";
        if (right) await sql.query(`update challenges set ${factor} = true where id = $1`, [challengeId]);
        return right;
      });
      return c.json({ ok });
    })

    .post("/recovery/complete", async (c) => {
      const challengeId = filled((await readJson(c.req.raw)).challengeId, "challengeId");
      const recoveryKey = await database.transaction(async (sql) => {
        // Of several calls at once, the first deletes the challenge and the next ones, having
        // waited, find none.
        await lockAccount(sql, c.var.account);
        const challenge = await running(sql, c.var.account, challengeId);
        if (!challenge) return undefined;
        const { method, answered, code_passed } = challenge;
        // For "both" with `answered` true and `code_passed` false the entry is false, and the
        // challenge stays for the missing factor.
        if (!{ question: answered, otp: code_passed, both: answered && code_passed }[method]) return undefined;
        await sql.query("delete from challenges where id = $1", [challengeId]);
        return challenge.recoveryKey;
      });
      // An undefined key drops out of the JSON, which leaves `ok: false` alone.
      return c.json({ ok: recoveryKey !== undefined, recoveryKey });
    });
}
