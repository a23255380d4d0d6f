/*
 * Hands the snapshot of a business to its members and lets the owner replace it. An upload first
 * goes part by part into a long text. Only then does changeBusiness check its key, number and
 * proof, and point the single row of the business at that text. An upload that is too old or lacks
 * a needed proof is answered with ok and changes nothing. The text that was replaced is dropped
 * last.
 */
import { requireKey, requireMember, requireOwner } from "../access/access.ts";
import { dropUnusedTexts, replyWithLongText, withLongText } from "../database/longTexts.ts";
import { filled, text, whole } from "../http/input.ts";
import { readLongBody } from "../http/longBody.ts";
import { badInput, notFound } from "../http/refusal.ts";
import { routes, type Services } from "../services.ts";
import { changeBusiness } from "./changeBusiness.ts";

interface Snapshot {
  seq: number;
  iv: string;
  text_id: string;
  proof: string | null;
}

const SNAPSHOT = "select * from snapshots where biz_id = $1";

/** The whole business as of one entry, from which a device starts that joins late. */
export function snapshotRoutes({ database }: Services) {
  return routes()
    .get("/:biz/snapshot", async (c) => {
      const { id, kid } = await requireMember(database, c.var.account, c.req.param("biz"));
      const [snapshot] = await database.query<Snapshot>(SNAPSHOT, [id]);
      if (!snapshot) throw notFound("This business has no snapshot.");
      const { seq, iv, proof } = snapshot;
      return replyWithLongText(database, snapshot.text_id, { seq, kid, iv, ...(proof && { proof }) });
    })

    .put("/:biz/snapshot", async (c) => {
      const { account } = c.var;
      const { id } = await requireOwner(database, account, c.req.param("biz"));
      const replaced = await withLongText(database, { account: account.uid, bizId: id }, async (long) => {
        const body = await readLongBody(c.req.raw, "parts", long.append);
        const [seq, kid, iv] = [whole(body.seq, "seq"), filled(body.kid, "kid"), filled(body.iv, "iv")];
        // A missing proof and an empty one both become null, which the check and the reply treat
        // as no proof.
        const proof = text(body.proof ?? "", "proof") || null;
        return changeBusiness(database, account, id, async (sql, business) => {
          requireKey(business, kid);
          if (seq > business.lastSeq) throw badInput("seq is beyond the last entry.");
          const [former] = await sql.query<Snapshot | undefined>(SNAPSHOT, [id]);
          // With a snapshot at 2, an upload at 1 ends here, while another at 2 goes on and
          // replaces it.
          if (seq < Math.max(business.goneSeq, former?.seq ?? 0)) return undefined;
          if (business.hasProofs && !proof) return undefined;
          await long.keep(sql);
          await sql.query(
            `insert into snapshots (biz_id, seq, iv, text_id, proof) values ($1, $2, $3, $4, $5)
              on conflict (biz_id) do update set seq = $2, iv = $3, text_id = $4, proof = $5`,
            [id, seq, iv, long.id, proof],
          );
          if (proof) await sql.query("update businesses set has_proofs = true where id = $1", [id]);
          // Moves found_seq only once the snapshot reaches lost_seq: with lost_seq at 7, one at 5
          // leaves it alone.
          await sql.query("update businesses set found_seq = lost_seq where id = $1 and lost_seq <= $2", [id, seq]);
          return former;
        });
      });
      // Set only if a row was replaced. By now that row names the new text.
      if (replaced) await dropUnusedTexts(database, replaced.text_id);
      return c.json({ ok: true });
    });
}
