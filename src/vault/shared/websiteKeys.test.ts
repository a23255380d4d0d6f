import { expect, it, vi } from "vitest";
import { startDevice } from "@/test/startDevice";
import { createTestPlatform } from "@/test/testPlatform";
import { websiteKeySlot } from "./websiteKeys";

it("a deleted business takes its website key along, and erasing the device takes all", async () => {
  const platform = createTestPlatform();
  const act = (await startDevice(platform)).getState();
  await act.setupPin("482913");
  const ids = [await act.createBusiness({ name: "Trial" }), await act.createBusiness({ name: "Sri" }), "elsewhere"];
  for (const id of ids) platform.storage.set(websiteKeySlot(id), "key");
  const keys = () => ids.map((id) => platform.storage.get(`rvl.conn.${id}`));

  act.deleteBusiness(ids[0]);
  await vi.waitFor(() => expect(keys()).toEqual([null, "key", "key"]));
  act.factoryReset();
  expect(keys()).toEqual([null, null, null]);
});
