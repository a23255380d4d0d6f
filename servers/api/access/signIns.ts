import type { Sql } from "../database/database.ts";
import { Refusal } from "../http/refusal.ts";
import type { Account } from "./identity.ts";

/** Lets this sign-in of the account in, if the device has passed its check. What its address is now then counts. */
export async function letIn(sql: Sql, { uid, address, signedInAt }: Account, deviceId: string): Promise<boolean> {
  const passed = await sql.query(
    `insert into passed_sign_ins select account, $2::bigint, device_id from passed_devices
       where account = $1 and device_id = $3
     on conflict (account, signed_in_at) do update set device_id = $3 returning account`,
    [uid, signedInAt, deviceId],
  );
  if (passed.length === 0) return false;
  await sql.query("insert into accounts (id, address) values ($1, $2) on conflict (id) do update set address = $2", [
    uid,
    address,
  ]);
  return true;
}

/** Refuses a code to an address that no device of the account knows: with the password one can change that, too. */
export async function requireKnownAddress(sql: Sql, { uid, address }: Account): Promise<void> {
  const changed = await sql.query("select from accounts where id = $1 and address <> $2", [uid, address]);
  if (changed.length > 0)
    throw new Refusal(
      403,
      "NEW_ADDRESS",
      "The email of this account was changed. Sign in once on a device that you have used before, then try again here.",
    );
}

/** Refuses a sign-in that was not let in: with the password alone, nobody gets anything. */
export async function requireLetIn(sql: Sql, { uid, signedInAt }: Account): Promise<void> {
  const passed = await sql.query("select from passed_sign_ins where account = $1 and signed_in_at = $2", [
    uid,
    signedInAt,
  ]);
  if (passed.length === 0)
    throw new Refusal(403, "NEW_DEVICE", "This device needs a code from your email. Load the app again to get one.");
}
