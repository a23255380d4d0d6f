import { afterEach, expect, it, vi } from "vitest";
import { firstDevice, ownerDevice, RAVI } from "@/test/cloud/devices";
import { createTestCloud } from "@/test/cloud/testCloud";
import { crossedPay } from "./crossedPay";
import { payrollOf, paidSalaries } from "./payroll";

const { staffId } = RAVI;
const [DAY, MONTH] = ["2026-07-01", "2026-07"];

afterEach(() => void vi.useRealTimers());

it("counts the later mark of a day and the later payment of a month, and tells of that, on both devices", async () => {
  vi.useFakeTimers({ toFake: ["Date", "setTimeout", "clearTimeout", "setInterval", "clearInterval"] });
  const cloud = await createTestCloud();
  const shop = await firstDevice(cloud);
  shop.state.updateStaff(staffId, { salaryType: "daily", salary: 600 });
  await shop.sync();
  const home = await ownerDevice(cloud, shop.bizId);
  const syncBoth = async () => {
    for (const device of [home, shop, home]) await device.sync();
  };

  for (const [device, status, net, advance] of [
    [shop, "present", 600, 0],
    [home, "half", 300, 50],
  ] as const) {
    vi.setSystemTime(Date.now() + 1000);
    device.state.addAttendance(staffId, DAY, status);
    const payment = {
      gross: net + advance,
      advanceDeducted: advance,
      net,
      paid: true,
      paidDate: DAY,
      paidMode: "Cash",
    };
    device.state.paySalary({ staffId, month: MONTH, ...payment });
  }
  await syncBoth();

  for (const { state, biz } of [shop, home]) {
    const { marks } = biz.books;
    expect([state.attendance.length, state.salaries.length]).toEqual([2, 2]);
    expect(state.salaryPreview(staffId, MONTH)).toMatchObject({ present: 0, half: 1, gross: 300 });
    expect(marks.on(state.attendance, DAY)).toMatchObject([{ status: "half" }]);
    expect(marks.during(state.attendance, DAY, DAY)).toMatchObject([{ status: "half" }]);
    expect(paidSalaries(state.salaries, MONTH)).toMatchObject([{ net: 300 }]);
    expect(payrollOf(state, MONTH, new Map())).toMatchObject({ paidCount: 1, paidAmount: 300 });
    expect(state.syncNote).toMatchObject({
      text: expect.stringMatching(
        /^Synced\.\nTwo devices paid Ravi for July 2026: ₹600 and ₹300\. .* Reopen any advance /,
      ),
      auto: false,
    });
  }

  shop.state.addAttendance(staffId, DAY, "absent");
  await syncBoth();
  for (const { state } of [shop, home]) expect(state.attendance).toMatchObject([{ status: "absent" }]);
});

it("tells how much of an advance two devices have deducted from two months", () => {
  const advance = { id: "adv1", staffId, date: DAY, amount: 1500, adjusted: true };
  const paid = (id: string, month: string) => ({
    id,
    staffId,
    month,
    gross: 12_000,
    advanceDeducted: 1500,
    paid: true,
  });
  const staff = [{ id: staffId, name: "Ravi" }];
  const here = { staff, advances: [advance], salaries: [paid("sal1", "2026-06")] };
  const merged = { ...here, salaries: [...here.salaries, paid("sal2", "2026-07")] };
  const another = { ...merged, advances: [advance, { ...advance, id: "adv2" }] };

  expect(crossedPay(here, merged)).toEqual([
    "Two devices deducted the same advance from Ravi's pay: ₹1,500 is to be handed back. Enter that as an advance, and mark it as settled.",
  ]);
  expect(crossedPay(here, another)).toEqual([]);
});
