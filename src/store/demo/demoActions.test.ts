import { beforeEach, describe, expect, it, vi } from "vitest";
import { startDevice } from "@/test/startDevice";
import { createTestPlatform } from "@/test/testPlatform";
import type { BizState } from "../bizState";
import { deriveSaleTotals } from "../jewellery/totals";
import { persistedDocument } from "../records/document";
import { DEMO_JEWELLER, demoJeweller } from "./demoJewellery";

const edition = vi.hoisted(() => ({ isHatu: false }));
vi.mock("@/base/config", async (original) => ({
  ...(await original()),
  get IS_HATU() {
    return edition.isHatu;
  },
}));
beforeEach(() => void (edition.isHatu = false));

const PIN = "482913";
const sum = <T>(list: T[], figure: (entry: T) => number) => list.reduce((total, entry) => total + figure(entry), 0);

async function opened(withDemo = false) {
  const platform = createTestPlatform();
  const biz = await startDevice(platform);
  await biz.getState().setupPin(PIN);
  const id = await biz
    .getState()
    .createBusiness({ name: "Own", owner: "Asha", recoveryEmail: "asha@own.example" }, withDemo);
  return { platform, biz, id, state: biz.getState };
}

describe("the sample shop", () => {
  it("has a month of trade under the profile that it was created with", async () => {
    const { business, sales, contacts, attendance, expenses } = (await opened(true)).state();
    expect(business).toMatchObject({ name: "Own", owner: "Asha", type: "Kirana & Retail" });
    expect([sales.length, sum(sales, (sale) => sale.amount), sum(sales, (sale) => sale.cost)]).toEqual([
      135, 139_055, 123_923,
    ]);
    expect(sum(sales, (sale) => (sale.mode === "credit" ? sale.amount : 0))).toBe(13_845);
    expect(contacts.map(({ name }) => name)).toEqual(["Lakshmi Tiffin Service"]);
    const marked = (status: string) => attendance.filter((mark) => mark.status === status).length;
    expect(["present", "absent", "half"].map(marked)).toEqual([79, 6, 5]);
    expect(sum(expenses, (expense) => expense.amount)).toBe(39_700);
  });

  it.each([
    [{ demo: true }, "Tulsi General Store", 135],
    [{ demo: true, name: "Mine" }, "Mine", 135],
    [{ demo: true, blank: true }, "My Business", 0],
  ])("begins a device that is set up with %o as %s with %i sales", async (options, name, sales) => {
    const biz = await startDevice(createTestPlatform());
    await biz.getState().setupPin(PIN, options);
    expect([biz.getState().businesses[0].name, biz.getState().sales.length]).toEqual([name, sales]);
  });

  it("replaces all of the open business but the way to recover its PIN", async () => {
    const { platform, id, state } = await opened();
    state().addSchoolClass({ name: "Class 1" });
    expect(await state().loadDemo()).toEqual({ ok: true });
    expect([state().activeBizId, state().schoolClasses, state().sales.length]).toEqual([id, [], 135]);
    expect(state().business).toMatchObject({ name: "Tulsi General Store", recoveryEmail: "asha@own.example" });
    const later = await startDevice(platform.test.restart());
    expect(later.getState().businesses.map(({ name }) => name)).toEqual(["Tulsi General Store"]);
  });

  it("comes by no way into the distributor edition", async () => {
    edition.isHatu = true;
    const biz = await startDevice(createTestPlatform());
    await biz.getState().setupPin(PIN, { demo: true });
    expect(biz.getState().sales).toEqual([]);
    await biz.getState().createBusiness({ name: "Own" }, true);
    await biz.getState().loadDemo();
    expect([biz.getState().business.name, biz.getState().sales]).toEqual(["Own", []]);
  });
});

describe("the sample jeweller", () => {
  it("is made once with two bills, and later only opened", async () => {
    const { id, state } = await opened();
    const [made, again] = await Promise.all([state().loadJewelleryDemo(), state().loadJewelleryDemo()]);
    await state().switchBusiness(id);
    expect([again, await state().loadJewelleryDemo(), state().activeBizId]).toEqual([made, made, made]);
    expect(
      state()
        .businesses.map(({ name }) => name)
        .toSorted(),
    ).toEqual([DEMO_JEWELLER, "Own"]);
    expect(
      state().jewellerySales.map((bill) => [bill.invoiceNo, bill.status, deriveSaleTotals(bill).invoiceTotal]),
    ).toEqual([
      ["INV-0002", "partial", 150_916.94],
      ["INV-0001", "paid", 167_550.18],
    ]);
    expect(state().contacts.map(({ id }) => id)).toEqual(state().jewellerySales.map(({ custId }) => custId));
  });

  it("gets its bills at the next try when a lock came between its making and them", async () => {
    const { id, state } = await opened();
    const empty = await state().createBusiness(demoJeweller());
    await state().switchBusiness(id);
    expect([await state().loadJewelleryDemo(), state().jewellerySales.length]).toEqual([empty, 2]);
  });

  it.each<[string, Partial<BizState>]>([
    ["no business comes about", { createBusiness: async () => "" }],
    ["another business is open after the creation", { createBusiness: async () => "biz_demo" }],
    ["the one on the device does not open", { businesses: [{ id: "lost", name: DEMO_JEWELLER, updatedAt: "" }] }],
  ])("writes nothing when %s", async (_, trouble) => {
    const { biz, state } = await opened();
    biz.setState(trouble);
    expect([await state().loadJewelleryDemo(), state().contacts, state().jewellerySales]).toEqual([null, [], []]);
  });
});

it("stores the sample school in front of the business's own records, and only once", async () => {
  const { platform, state } = await opened(true);
  expect(await state().loadDemoSchool()).toEqual({
    ok: true,
    stats: "19 classes · 37 sections · 1111 students · 49 staff",
  });
  expect(await state().loadDemoSchool()).toEqual({ ok: false, error: "This business has the demo school already." });

  const later = await startDevice(platform.test.restart());
  await later.getState().unlock(PIN);
  const { staff, students, fees, studentAttendance, timetable, sales } = later.getState();
  expect([staff.length, staff[0].id, staff[49].id, sales.length]).toEqual([52, "dtch_0", "dstf_0", 135]);
  expect([fees[0].studentId, studentAttendance[3].id]).toEqual([students[1].id, `sa_${students[1].id}_2026-09-21`]);
  expect([students, timetable].map((list) => new Set(list.map(({ id }) => id)).size)).toEqual([1111, 817]);
});

it.each(["loadDemo", "loadJewelleryDemo", "loadDemoSchool"] as const)(
  "%s spares a business that was opened meanwhile, and does nothing for staff",
  async (loader) => {
    const { biz, state } = await opened();
    const before = persistedDocument(state());
    const refusal = (error: string) => (loader === "loadJewelleryDemo" ? null : { ok: false, error });
    const loading = state()[loader]();
    biz.setState({ activeBizId: "biz_other" });
    expect(await loading).toEqual(refusal("The business was closed meanwhile. Nothing was changed."));
    biz.setState({ session: { kind: "staff", staffId: "st_1", name: "Ravi", perms: [] } });
    expect(await state()[loader]()).toEqual(refusal("Unlock first"));
    expect(persistedDocument(state())).toEqual(before);
  },
);
