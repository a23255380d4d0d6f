import { IS_MEMBER, memberValues, requireKey, requireOwner } from "../access/access.ts";
import { addressOf } from "../access/identity.ts";
import { readJson } from "../http/body.ts";
import { email, filled, record, type Fields } from "../http/input.ts";
import { routes, type Services } from "../services.ts";
import { changeBusiness } from "./changeBusiness.ts";
import { shutOut } from "./live.ts";
import { freshStart } from "./numbers.ts";

/** The business key, wrapped on a device under a secret that the server never sees. */
interface WrappedKey {
  kid: string;
  salt: string;
  iv: string;
  data: string;
}

const wrappedKey = (fields: Fields): WrappedKey => ({
  kid: filled(fields.kid, "kid"),
  salt: filled(fields.salt, "salt"),
  iv: filled(fields.iv, "iv"),
  data: filled(fields.data, "data", 4096),
});

const stored = (key: string) => JSON.parse(key) as WrappedKey;

/** Who owns a business, who is a member, and the wrapped key of each. */
export function keyRoutes({ database, sealing }: Services) {
  return routes()
    .get("/mine", async (c) => {
      const roles = await database.query<{ bizId: string; role: string; staffId: string | null; key: string | null }>(
        `select id as "bizId", 'owner' as role, null as "staffId", owner_key as key from businesses where owner = $1
         union all select biz_id, 'staff', staff_id, key from members where ${IS_MEMBER} order by 1, 2, 3`,
        memberValues(c.var.account),
      );
      return c.json({ ok: true, businesses: roles.map((role) => ({ ...role, key: role.key && stored(role.key) })) });
    })

    .post("/:biz/claim", async (c) => {
      const bizId = filled(c.req.param("biz"), "bizId");
      // A device that has numbers already knows the business from a database that was lost since.
      const lastSeq = Number(c.req.query("after")) > 0 ? freshStart(0) : 0;
      await database.query("insert into businesses (id, owner, last_seq) values ($1, $2, $3) on conflict do nothing", [
        bizId,
        c.var.account.uid,
        lastSeq,
      ]);
      await requireOwner(database, c.var.account, bizId);
      return c.json({ ok: true });
    })

    .put("/:biz/keys/owner", async (c) => {
      const { id } = await requireOwner(database, c.var.account, c.req.param("biz"));
      const body = await readJson(c.req.raw);
      const key = wrappedKey(body);
      const held = await changeBusiness(database, c.var.account, id, async (sql) => {
        await sql.query(
          "update businesses set kid = $2, owner_key = $3 where id = $1 and (kid is null or (kid = $2 and $4))",
          [id, key.kid, JSON.stringify(key), body.replace === true],
        );
        const [row] = await sql.query<{ key: string }>("select owner_key as key from businesses where id = $1", [id]);
        return row.key;
      });
      return c.json({ ok: true, key: stored(held) });
    })

    .get("/:biz/keys/*", async (c) => {
      const { id } = await requireOwner(database, c.var.account, c.req.param("biz"));
      const keys = await database.query<{ holder: string; key: string }>(
        `select 'owner' as holder, owner_key as key from businesses where id = $1 and kid is not null
         union all (select staff_id, key from members where biz_id = $1 order by staff_id)`,
        [id],
      );
      return c.json({ ok: true, keys: keys.map(({ holder, key }) => ({ holder, ...stored(key) })) });
    })

    .put("/:biz/members", async (c) => {
      const { id } = await requireOwner(database, c.var.account, c.req.param("biz"));
      const body = await readJson(c.req.raw);
      const address = addressOf(sealing, email(body.email, "email"));
      const staffId = filled(body.staffId, "staffId");
      const key = wrappedKey(record(body.key, "key"));
      await changeBusiness(database, c.var.account, id, async (sql, business) => {
        requireKey(business, key.kid);
        const [former] = await sql.query<{ address: string }>(REMOVE_MEMBER, [id, staffId]);
        await sql.query("insert into members values ($1, $2, $3, $4)", [id, staffId, address, JSON.stringify(key)]);
        if (former && former.address !== address) await shutOut(sql, id, former.address);
      });
      return c.json({ ok: true });
    })

    .delete("/:biz/members/:staff", async (c) => {
      const { id } = await requireOwner(database, c.var.account, c.req.param("biz"));
      const staffId = filled(c.req.param("staff"), "staffId");
      await changeBusiness(database, c.var.account, id, async (sql) => {
        const [former] = await sql.query<{ address: string }>(REMOVE_MEMBER, [id, staffId]);
        if (former) await shutOut(sql, id, former.address);
      });
      return c.json({ ok: true });
    });
}

const REMOVE_MEMBER = "delete from members where biz_id = $1 and staff_id = $2 returning address";
