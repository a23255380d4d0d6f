import { expect, it } from "vitest";
import { OWNER, cloudDevice } from "@/test/cloud/devices";
import { RICE, bill, booksOf, storyCloud } from "@/test/cloud/stories";
import { calm } from "@/test/threeDevices/time";

const cloud = await storyCloud();

it("does not erase the cloud while it alone has the latest bills of a business that was downloaded again", async () => {
  const phone = await cloudDevice(cloud, OWNER, cloud.asKnown, {});
  phone.state.setUser({ ...OWNER, name: "Sri" });
  const id = await phone.state.setupPin(OWNER.pin, { name: "Sri Traders" });
  phone.biz.setState(RICE);
  await phone.sync();
  phone.platform.test.setVisible(true);
  await expect.poll(() => cloud.database.query("select from copies")).toHaveLength(1);
  await calm();
  await bill(phone, 1);
  expect(await phone.sync()).toEqual({ ok: true });
  const books = booksOf(phone);

  await phone.state.createBusiness({ name: "Sri Exports" });
  phone.state.deleteBusiness(id);
  await calm();
  phone.line.fault = (request) => (request.includes("/api/sync/") ? "offline" : undefined);
  expect(await phone.state.pullCloudBusiness(OWNER.uid, id)).toEqual({ ok: true });
  expect(booksOf(phone).bills).toEqual([]);
  expect(await phone.state.deleteCloudData()).toEqual({
    ok: false,
    error: "Open Sri Traders first and wait for “Synced”: its latest bills may be only in the cloud.",
  });

  phone.line.fault = () => undefined;
  expect(await phone.state.deleteCloudData()).toEqual({ ok: true });
  expect(booksOf(phone)).toEqual(books);
});
