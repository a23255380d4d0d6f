import { expect, it } from "vitest";
import { firstDevice, ownerDevice } from "@/test/cloud/devices";
import { RICE, bill, booksOf, storyCloud, syncAll } from "@/test/cloud/stories";

const cloud = await storyCloud();

it("gives no number twice after an older file, also not that of a bill which another device had not sent yet", async () => {
  const pc = await firstDevice(cloud, RICE);
  const phone = await ownerDevice(cloud, pc.bizId);
  const older = pc.state.exportPlain();
  for (const device of [pc, phone]) await bill(device, 5);
  await syncAll(pc, phone);
  await bill(phone, 10);

  expect(await pc.state.importBackup(new Blob([older]))).toEqual({ ok: true });
  await syncAll(pc, phone);
  for (const device of [pc, phone, phone]) await bill(device, 1);
  await syncAll(pc, phone);
  for (const device of [pc, phone])
    expect(booksOf(device)).toEqual({ stock: 987, bills: ["INV-0002", "INV-A0002", "INV-A0003", "INV-A0004"] });
});
