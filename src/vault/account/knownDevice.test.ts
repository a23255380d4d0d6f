import { expect, it } from "vitest";
import {
  type CloudDevice,
  cloudDevice,
  firstDevice,
  openAsOwner,
  OWNER,
  RAVI,
  staffDevice,
} from "@/test/cloud/devices";
import { bill, booksOf, minutesPass, RICE, storyCloud, watch } from "@/test/cloud/stories";
import { deviceTrusted, markDeviceTrusted } from "../shared/deviceTrust";
import { securityServer } from "../shared/securityServer";

const cloud = await storyCloud();
const REFUSED = { ok: false, code: "NEW_DEVICE" };

/** What the check of a new device does with the mailed code. */
async function enterCode({ platform }: CloudDevice, { uid } = OWNER) {
  const server = securityServer(platform);
  const { otpId = "" } = await server.start2fa();
  expect(await server.verify2fa(otpId, cloud.lastCode())).toBe(true);
  markDeviceTrusted(platform.storage, uid);
}

it("gives whoever has only the password no key, copy or activity, and an owner all of it after the code", async () => {
  const pc = await firstDevice(cloud, RICE);
  await pc.state.backupVaultCloud(OWNER.uid);
  minutesPass(1);
  const other = await cloudDevice(cloud, OWNER, cloud.fetch);
  await openAsOwner(other, pc.bizId);
  const token = await other.platform.signIn.idToken();
  const paths = [`sync/mine`, `sync/${pc.bizId}/keys/all`, `vault/index`, `vault/biz/${pc.bizId}`, `audit/${pc.bizId}`];
  const ask = async (path: string) =>
    (await cloud.fetch(new Request(`https://api.test/api/${path}`, { headers: { authorization: `Bearer ${token}` } })))
      .status;
  expect(await Promise.all(paths.map(ask))).toEqual(paths.map(() => 403));
  expect(await other.sync()).toEqual(REFUSED);
  expect(cloud.mails).toEqual([]);

  await enterCode(other);
  expect(await other.sync()).toEqual({ ok: true });
  expect(booksOf(other)).toEqual(booksOf(pc));
});

it("tells the server by itself of a new sign-in on a device that has passed, once and without a mail", async () => {
  const pc = await firstDevice(cloud, RICE);
  await enterCode(pc);
  pc.line = cloud.connect(pc.platform, cloud.fetch);
  cloud.mails.length = 0;
  minutesPass(60);
  pc.platform.test.signInAs(OWNER);
  await bill(pc, 1);
  const told = watch(pc, /2fa/);
  expect(await pc.sync()).toEqual({ ok: true });
  expect([told(), cloud.mails]).toEqual([["POST /api/security/2fa/start"], []]);
});

it("lets a member go on at work whose phone the server has forgotten, mails one code, and syncs after it", async () => {
  await firstDevice(cloud, RICE);
  const ravi = await staffDevice(cloud);
  await enterCode(ravi, RAVI);
  cloud.connect(ravi.platform, cloud.fetch);
  cloud.mails.length = 0;
  await cloud.database.query("delete from passed_devices where account = $1", [RAVI.uid]);
  await bill(ravi, 1);
  for (let cycles = 0; cycles < 3; cycles++) expect(await ravi.sync()).toEqual(REFUSED);
  expect(cloud.mails).toHaveLength(1);
  expect([deviceTrusted(ravi.platform.storage, RAVI.uid), ravi.state.locked]).toEqual([false, false]);
  expect(ravi.state.liveSync).toMatchObject({ state: "error", error: "NEW_DEVICE" });

  await enterCode(ravi, RAVI);
  expect(await ravi.sync()).toEqual({ ok: true });
});
