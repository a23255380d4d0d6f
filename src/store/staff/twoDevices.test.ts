import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { type CloudDevice, firstDevice, ownerDevice, RAVI } from "@/test/cloud/devices";
import { createTestCloud } from "@/test/cloud/testCloud";
import { payrollOf } from "./payroll";
import { owedAdvances } from "./wages";

const { staffId } = RAVI;
const MONTH = "2026-07";
const date = (day: number) => `${MONTH}-${String(day).padStart(2, "0")}`;

let shop: Awaited<ReturnType<typeof firstDevice>>;
let home: CloudDevice;

async function syncBoth() {
  for (const device of [home, shop, home, shop]) await device.sync();
}

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ["Date", "setTimeout", "clearTimeout", "setInterval", "clearInterval"] });
  vi.setSystemTime(new Date("2026-07-08T10:00+05:30"));
  const cloud = await createTestCloud();
  shop = await firstDevice(cloud);
  shop.state.updateStaff(staffId, { salaryType: "daily", salary: 650, joiningDate: date(8) });
  await shop.sync();
  home = await ownerDevice(cloud, shop.bizId);
});
afterEach(() => void vi.useRealTimers());

const payOn = ({ state, biz }: CloudDevice) =>
  payrollOf(state, MONTH, biz.books.marks.inMonth(state.attendance, MONTH)).rows.find(
    ({ member }) => member.id === staffId,
  )!;

/** Pays what is due, as the pay dialog does. */
function pay(device: CloudDevice, day: number, paidMode: string) {
  vi.setSystemTime(new Date(`${date(day)}T19:00+05:30`));
  const { next } = payOn(device);
  device.state.paySalary({ staffId, month: MONTH, ...next, paidDate: date(day), paidMode });
  return next.net;
}

const markPresent = ({ state }: CloudDevice, ...days: number[]) =>
  days.forEach((day) => state.addAttendance(staffId, date(day), "present"));

it("counts the later mark of a day", async () => {
  shop.state.addAttendance(staffId, date(8), "present");
  vi.setSystemTime(Date.now() + 1000);
  home.state.addAttendance(staffId, date(8), "half");
  await syncBoth();
  for (const { state, biz } of [shop, home]) {
    expect(state.attendance).toHaveLength(2);
    expect(state.salaryPreview(staffId, MONTH)).toMatchObject({ present: 0, half: 1, gross: 325 });
    expect(biz.books.marks.on(state.attendance, date(8))).toMatchObject([{ status: "half" }]);
    expect(biz.books.marks.during(state.attendance, date(8), date(8))).toMatchObject([{ status: "half" }]);
  }
  shop.state.addAttendance(staffId, date(8), "absent");
  await syncBoth();
  for (const { state } of [shop, home]) expect(state.attendance).toMatchObject([{ status: "absent" }]);
});

it("leaves a member absent whom a phone without signal marked so before the shop marked the rest present", async () => {
  home.state.addAttendance(staffId, date(8), "absent");
  vi.setSystemTime(Date.now() + 1000);
  expect(shop.state.markRemaining(date(8), "present")).toBe(1);
  await syncBoth();
  for (const { state } of [shop, home])
    expect(state.salaryPreview(staffId, MONTH)).toMatchObject({ present: 0, absent: 1, gross: 0 });
});

it("keeps both payments of one week that two devices made apart, the second as an advance", async () => {
  markPresent(shop, 8, 9, 10, 11);
  await syncBoth();
  shop.state.addAdvance(staffId, 1000);
  await syncBoth();
  expect([pay(shop, 11, "Cash"), pay(home, 12, "UPI")]).toEqual([1600, 1600]);
  await syncBoth();

  for (const device of [shop, home]) {
    expect(device.state.syncNote).toMatchObject({
      text: expect.stringMatching(/^Synced\.\nTwo devices paid Ravi twice: .*July 2026.* payment of ₹1,600 is now /),
      auto: false,
    });
    expect(device.state.salaries.flatMap(({ payments }) => payments)).toHaveLength(2);
    expect(payOn(device)).toMatchObject({ gross: 2600, advance: 1000, net: 1600, paid: true });
    expect(owedAdvances(device.state).map(({ due }) => due)).toEqual([0, 1600]);
  }

  // The next pay is cut by it.
  markPresent(shop, 13, 14, 15);
  expect(pay(shop, 15, "Cash")).toBe(350);
  await syncBoth();
  for (const device of [shop, home]) expect(payOn(device)).toMatchObject({ gross: 4550, advance: 2600, net: 1950 });
});

it("makes one advance of a paid day that turned out absent, and gives back what is marked again", async () => {
  markPresent(shop, 8, 9, 10);
  expect(pay(shop, 10, "Cash")).toBe(1950);
  shop.state.addAttendance(staffId, date(9), "absent");
  await syncBoth();
  for (const device of [shop, home]) {
    const { id, amount } = payOn(device).unearned;
    expect(amount).toBe(650);
    device.state.addAdvance(staffId, amount, "", id);
  }
  await syncBoth();
  for (const device of [shop, home]) {
    expect(owedAdvances(device.state).map(({ due }) => due)).toEqual([650]);
    expect(payOn(device).unearned.amount).toBe(0);
  }
  vi.setSystemTime(Date.now() + 1000);
  home.state.addAttendance(staffId, date(9), "half");
  expect(payOn(home).unearned.amount).toBe(-325);
});
