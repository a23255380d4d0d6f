import { letIn, requireKnownAddress } from "../access/signIns.ts";
import { readJson } from "../http/body.ts";
import { email, filled } from "../http/input.ts";
import { routes, type Services } from "../services.ts";
import { createCodes } from "./codes.ts";
import { guess } from "./limits.ts";

/**
 * The code that an account enters once on each device. Passing it also proves the account's address. Until then these
 * are the only routes that its sign-in may use; later ones on that device are let in without a code.
 */
export function twoFactorRoutes(services: Services) {
  const { database } = services;
  const codes = createCodes(services);

  return routes()
    .post("/2fa/start", async (c) => {
      const { account } = c.var;
      const body = await readJson(c.req.raw);
      const deviceId = filled(body.deviceId, "deviceId");
      if (await letIn(database, account, deviceId)) return c.json({ ok: true, required: false });
      await requireKnownAddress(database, account);

      const to = email(account.email, "The account's address");
      const sent = await codes.send(account, {
        to,
        subject: `device ${deviceId}`,
        reason: body.signup === true ? "confirm your new account" : "sign in on a new device",
        app: body.app,
      });
      // In full, so that a slip in it shows.
      return c.json({ ok: true, required: true, ...sent, to });
    })

    .post("/2fa/verify", async (c) => {
      const { account } = c.var;
      const body = await readJson(c.req.raw);
      const deviceId = filled(body.deviceId, "deviceId");
      const ok = await guess(database, account, async (sql) => {
        const address = await codes.redeem(sql, account, `device ${deviceId}`, body);
        if (!address) return false;
        await sql.query(
          "insert into passed_devices values ($1, $2, $3) on conflict (account, device_id) do update set address = $3",
          [account.uid, deviceId, address],
        );
        return letIn(sql, account, deviceId);
      });
      return c.json({ ok });
    });
}
