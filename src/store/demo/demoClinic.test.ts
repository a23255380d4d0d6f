/*
 * Checks loading the sample clinic on a real store started on a test platform, and checks the
 * queue dates of the sample state on their own. Most cases open a business through opened, call
 * loadDemoClinic, and compare its outcome with the records then in the store. The failure cases
 * put broken pieces into the store first, and expect that no patient has been written.
 */
import { afterEach, expect, it, vi } from "vitest";
import { startDevice } from "@/test/startDevice";
import { createTestPlatform } from "@/test/testPlatform";
import type { BizState } from "../bizState";
import { createDemoClinicState, DEMO_CLINIC } from "./demoClinic";

const FAILED = { ok: false, error: "Failed to load demo clinic" };

// The last test fakes Date. Without this reset, the faked clock would stay on for whatever runs
// after it in the same worker.
afterEach(() => void vi.useRealTimers());

async function opened(type: string) {
  const biz = await startDevice(createTestPlatform());
  await biz.getState().setupPin("482913");
  const id = await biz.getState().createBusiness({ name: "Own", owner: "Dr. Rao", type });
  // state is the getter itself, so each state() call reads the store as it is at that moment, not
  // a copy from before an action.
  return { biz, id, state: biz.getState };
}

it("makes one sample clinic beside a shop, and later only opens it", async () => {
  const { id, state } = await opened("Wholesale");
  // Both calls start before either ends, so the second must get the promise of the first. Two
  // separate runs could each create a sample clinic.
  expect(await Promise.all([state().loadDemoClinic(), state().loadDemoClinic()])).toEqual([{ ok: true }, { ok: true }]);
  expect(state().clinicConfig).toEqual(DEMO_CLINIC.clinic);
  // The deletion is a marker: a later load that wrote the samples again would bring PT-26-101
  // back, and the last check would see four patients instead of three.
  state().deletePatient("PT-26-101");

  await state().switchBusiness(id);
  expect(state().clinicPatients).toEqual([]);
  expect(await state().loadDemoClinic()).toEqual({ ok: true });
  expect(
    state()
      .businesses.map(({ name }) => name)
      .toSorted(),
  ).toEqual([DEMO_CLINIC.name, "Own"]);
  expect(state().clinicPatients.map((patient) => patient.id)).toEqual(["PT-26-102", "PT-26-103", "PT-26-104"]);
});

it("replaces a clinic's records but not its bills, logs what is gone, and gives it no sample doctor", async () => {
  const { state } = await opened("Clinic");
  state().addPatient({ name: "Lata" });
  state().saveClinicBill({ patientName: "Lata", items: [], total: 0, paidAmount: 0 });
  expect(await state().loadDemoClinic()).toEqual({ ok: true });
  // Four sample patients stand in for Lata, her bill is kept, and clinicConfig stays undefined
  // because this business has no clinic settings of its own.
  expect([state().clinicPatients.length, state().clinicBills.length, state().clinicConfig]).toEqual([4, 1, undefined]);
  expect(state().auditLogs[0].summary).toBe("Replaced by sample records: 1 patient, 0 prescriptions, 0 documents");
  expect(state().clinicDocuments[0]).toMatchObject({ clinicName: "Own", doctorName: "Dr. Rao" });
});

it.each<[string, Partial<BizState>, object]>([
  ["the owner is not at work", { session: null }, { ok: false, error: "Unlock first" }],
  ["no business comes about", { createBusiness: async () => "" }, FAILED],
  ["another business is open after the creation", { createBusiness: async () => "biz_demo" }, FAILED],
  [
    "the creation fails",
    { createBusiness: () => Promise.reject(new Error("Disk full")) },
    { ok: false, error: "Disk full" },
  ],
  ["the sample clinic does not open", { businesses: [{ id: "lost", name: DEMO_CLINIC.name, updatedAt: "" }] }, FAILED],
])("writes nothing when %s", async (_, trouble, outcome) => {
  // A wholesale business makes the load look for a sample clinic or create one, which is the path
  // that most of these rows break.
  const { biz, state } = await opened("Wholesale");
  biz.setState(trouble);
  expect(await state().loadDemoClinic()).toEqual(outcome);
  expect(state().clinicPatients).toEqual([]);
});

it("spares a clinic that was opened while the samples were on their way", async () => {
  const { biz, state } = await opened("Clinic");
  // Not awaited on purpose: load has noted the open business and stopped at its import, so the
  // switch below falls between its two checks.
  const loading = state().loadDemoClinic();
  biz.setState({ activeBizId: "biz_other" });
  expect(await loading).toEqual(FAILED);
  expect(state().clinicPatients).toEqual([]);
});

it("has its patients waiting today, also before the day has begun in Greenwich", () => {
  // 02:00 at +05:30 is 20:30 UTC on 26 December, so a date cut from a UTC timestamp would be a day
  // early. Only Date is faked, and timers keep running.
  vi.useFakeTimers({ toFake: ["Date"], now: new Date("2026-12-27T02:00:00+05:30") });
  const { clinicQueue } = createDemoClinicState("Own", "Dr. Rao");
  expect(clinicQueue?.map(({ date }) => date)).toEqual(["2026-12-27", "2026-12-27", "2026-12-27"]);
});
