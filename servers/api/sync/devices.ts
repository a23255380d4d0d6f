import { requireMember } from "../access/access.ts";
import type { Sql } from "../database/database.ts";
import { readJson } from "../http/body.ts";
import { filled } from "../http/input.ts";
import { badInput } from "../http/refusal.ts";
import { routes, type Services } from "../services.ts";
import { changeBusiness } from "./changeBusiness.ts";

const LETTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZ".split("");

interface Device {
  id: string;
  series: string;
}

/** Hands each device the series in which it alone numbers its bills. */
export function deviceRoutes({ database }: Services) {
  return routes().post("/:biz/device", async (c) => {
    const { id, owned } = await requireMember(database, c.var.account, c.req.param("biz"));
    const body = await readJson(c.req.raw);
    const deviceId = filled(body.deviceId, "deviceId");
    const want = body.want ?? "";
    if (typeof want !== "string" || !/^[A-Z]?$/.test(want)) throw badInput("want must be one letter A–Z, or empty.");

    const series = await changeBusiness(database, c.var.account, id, async (sql) => {
      const devices = await sql.query<Device>("select * from devices where biz_id = $1 order by heard_at, series", [
        id,
      ]);
      const series = chooseSeries(devices, deviceId, want || owned ? want : undefined);
      await sql.query("delete from devices where biz_id = $1 and (id = $2 or series = $3)", [id, deviceId, series]);
      await sql.query("insert into devices values ($1, $2, $3, $4)", [id, deviceId, series, Date.now()]);
      return series;
    });
    return c.json({ ok: true, series });
  });
}

function chooseSeries(longestUnheardFirst: Device[], deviceId: string, want: string | undefined): string {
  const former = longestUnheardFirst.find((device) => device.id === deviceId)?.series;
  const taken = longestUnheardFirst.filter((device) => device.id !== deviceId).map((device) => device.series);
  if (want !== undefined && !taken.includes(want)) return want;
  return former ?? LETTERS.find((letter) => !taken.includes(letter)) ?? taken.find((series) => series !== "")!;
}

/** Notes that these devices are still in use, so that their letters are the last to be given away. */
export async function heardFrom(sql: Sql, bizId: string, deviceIds: string[]): Promise<void> {
  await sql.query("update devices set heard_at = $3 where biz_id = $1 and id = any($2)", [
    bizId,
    deviceIds,
    Date.now(),
  ]);
}
