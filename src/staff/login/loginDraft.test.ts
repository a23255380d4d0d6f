import { expect, it } from "vitest";
import type { Staff } from "@/store/records/staff";
import { settle, startDevice } from "@/test/startDevice";
import { createTestPlatform } from "@/test/testPlatform";
import { withDisk } from "@/test/withDisk";
import { type LoginDraft, loginDraftOf, removeLogin, saveLogin, upToDate } from "./loginDraft";

const RAVI = { email: "ravi@sri.in", pin: "224466", perms: ["sales"] };

async function openShop() {
  const disk = withDisk(createTestPlatform());
  const biz = await startDevice(disk.platform);
  const act = biz.getState();
  await act.setupPin("482913");
  await act.createBusiness({ name: "Sri Traders" });
  biz.setState({ staff: [{ id: "st1", name: "Ravi", status: "active" }] });
  await act.flushSave();
  const save = async (typed: Partial<LoginDraft> = {}) => (await saveLogin(act, "st1", { ...RAVI, ...typed })).says;
  const remove = async () => (await removeLogin(act, "st1")).says;
  return { disk, save, remove };
}

it("refuses a bad e-mail, a short PIN, and a first login without a PIN", async () => {
  const { save } = await openShop();
  expect(await save({ email: "ravi@sri" })).toBe("err_login_email");
  expect(await save({ pin: "12345" })).toBe("err_pin");
  expect(await save({ pin: "" })).toBe("err_pin");
});

it("changes e-mail and permissions under the old PIN, and they hold if the device stops right then", async () => {
  const { disk, save } = await openShop();
  expect(await save()).toBe("login_saved");
  expect(await save({ email: " Ravi.K@Sri.in ", pin: "", perms: ["leave", "home"] })).toBe("login_updated");

  const later = (await startDevice(disk.platform.test.restart())).getState();
  expect(await later.staffAuth(RAVI.email, RAVI.pin)).toEqual([]);
  expect(await later.staffAuth("ravi.k@sri.in", RAVI.pin)).toMatchObject([{ perms: ["leave", "home"] }]);
});

it("ticks the usual rights for a first login only, not for one that the owner left without any", () => {
  const ravi: Staff = { id: "st1", name: "Ravi", status: "active", perms: [] };
  expect(loginDraftOf(ravi).perms).toEqual(["home", "sales", "attendance"]);
  expect(loginDraftOf({ ...ravi, loginEmail: RAVI.email }).perms).toEqual([]);
});

it("keeps the rights and the e-mail that another device has set while the form was open", () => {
  const opened: LoginDraft = { ...RAVI, pin: "", perms: ["home", "sales", "purchases"] };
  const now: Staff = { id: "st1", name: "Ravi", status: "active", loginEmail: "r@sri.in", perms: ["sales", "leave"] };
  expect(upToDate({ ...opened, pin: "224466" }, opened, now)).toEqual({
    email: "r@sri.in",
    pin: "224466",
    perms: ["sales", "leave"],
  });
  const typed = { ...opened, email: "ravi.k@sri.in", perms: ["home", "purchases", "leave", "stock"] };
  expect(upToDate(typed, opened, now)).toEqual({ ...typed, perms: ["leave", "stock"] });
});

it("calls nothing saved or removed that a full disk did not take", async () => {
  const { disk, save, remove } = await openShop();
  disk.fill();
  expect([await save(), await save({ pin: "" }), await remove()]).toEqual([
    "login_failed",
    "login_failed",
    "login_failed",
  ]);
  disk.free();
  expect([await save(), await remove()]).toEqual(["login_saved", "login_revoked"]);
  await settle(disk.platform);
});
