import { readJson } from "../http/body.ts";
import { email, filled } from "../http/input.ts";
import { routes, type Services } from "../services.ts";
import { createCodes } from "./codes.ts";
import { guess } from "./limits.ts";

/** The code that an account enters once on each device. Passing it also proves the account's address. */
export function twoFactorRoutes(services: Services) {
  const { database } = services;
  const codes = createCodes(services);

  return routes()
    .post("/2fa/start", async (c) => {
      const { account } = c.var;
      const body = await readJson(c.req.raw);
      const deviceId = filled(body.deviceId, "deviceId");
      const values = [account.uid, deviceId];
      const passed = await database.query("select from passed_devices where account = $1 and device_id = $2", values);
      if (passed.length > 0) return c.json({ ok: true, required: false });

      const sent = await codes.send(account, {
        to: email(account.email, "The account's address"),
        subject: `device ${deviceId}`,
        reason: body.signup === true ? "confirm your new account" : "sign in on a new device",
        app: body.app,
      });
      return c.json({ ok: true, required: true, ...sent });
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
        return true;
      });
      return c.json({ ok });
    });
}
