import { expect, it } from "vitest";
import { type CloudDevice, firstDevice, ownerDevice, staffDevice } from "@/test/cloud/devices";
import { bill, RICE, storyCloud, syncAll } from "@/test/cloud/stories";

const cloud = await storyCloud();

async function buyAt({ state }: CloudDevice, cost: number) {
  state.updateProduct("p1", { cost });
  await state.whenStored();
}

it.each([
  { what: "heard of the sale first", pcHears: true },
  { what: "had bought at a new cost by then", pcHears: false },
])("gives a staff member's sale one cost on both devices of an owner whose PC $what", async ({ pcHears }) => {
  await cloud.reset();
  const pc = await firstDevice(cloud, RICE);
  const [phone, ravi] = [await ownerDevice(cloud, pc.bizId), await staffDevice(cloud)];
  await bill(ravi, 10);
  await syncAll(ravi);
  if (pcHears) await syncAll(pc);
  await buyAt(pc, 30);
  await buyAt(pc, 25);
  await syncAll(pc, phone);
  for (const { state } of [pc, phone]) expect(state.sales.map(({ cost }) => cost)).toEqual([400]);
});
