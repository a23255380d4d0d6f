import { afterEach, expect, it, vi } from "vitest";
import { aProduct } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";
import { createBiz } from "../createBiz";
import { setReminder } from "./bookingReminders";

afterEach(() => void vi.useRealTimers());

const asha = { id: "a1", date: "2026-07-17", time: "16:30", client: "Asha", serviceName: "Facial", status: "upcoming" };
const noor = { ...asha, id: "a2", time: "", client: "Noor" };

function aSalon() {
  const platform = createTestPlatform();
  const biz = createBiz(platform);
  biz.setState({
    products: [aProduct({ id: "facial", kind: "service", stock: 0 })],
    appointments: [{ ...asha, serviceId: "facial", amount: 850.5 }, noor],
  });
  const reminders = () => JSON.parse(platform.storage.get("ravelkit.reminders") ?? "[]") as { id: string }[];
  return { platform, storage: platform.storage, get: () => biz.getState(), reminders };
}

it("bills a booking once, also one of no amount", () => {
  vi.setSystemTime("2026-07-18T09:05:00+05:30");
  const { get } = aSalon();
  expect(["a1", "a1", "gone", "a2"].map((id) => get().billAppointment(id))).toEqual([true, false, false, true]);
  const sale = {
    id: expect.any(String),
    custId: expect.any(String),
    date: "2026-07-18",
    time: "09:05",
    qty: 1,
    cost: 0,
    mode: "upi",
  };
  const line = { name: "Facial", qty: 1, cost: 0 };
  expect(get().sales).toStrictEqual([
    { ...sale, customer: "Noor", amount: 0, lines: [{ ...line, price: 0 }] },
    {
      ...sale,
      customer: "Asha",
      amount: 850.5,
      productId: "facial",
      lines: [{ ...line, price: 850.5, productId: "facial" }],
    },
  ]);
  expect(get().appointments.map(({ status }) => status)).toEqual(["done", "done"]);
  expect(get().products[0]!.stock).toBe(0);
});

it("bills two clients of one name as two customers, each with his number", () => {
  const { get } = aSalon();
  get().updateAppointment("a1", { phone: "919800000001" });
  get().updateAppointment("a2", { client: "Asha", phone: "9800000002" });
  for (const id of ["a1", "a2"]) get().billAppointment(id);
  expect(get().contacts).toMatchObject([
    { name: "Asha", phone: "9800000002" },
    { name: "Asha", phone: "919800000001" },
  ]);
  expect(get().sales.map(({ custId }) => custId)).toEqual(get().contacts.map(({ id }) => id));
});

it("bills a booking again after its sale was deleted or undone", () => {
  const { get } = aSalon();
  const state = () => [get().appointments.map(({ status }) => status), get().sales.map(({ id }) => id)];
  get().updateAppointment("a2", { status: "done" });
  get().billAppointment("a1");
  get().deleteSale("sale_a1");
  expect(state()).toEqual([["upcoming", "done"], []]);

  get().billAppointment("a1");
  expect(state()).toEqual([["done", "done"], ["sale_a1_2"]]);
  const entry = get().auditLogs.find(({ action }) => action === "sale.create")!;
  get().undoActivity(entry.id);
  expect(state()).toEqual([["upcoming", "done"], []]);
});

it("keeps one reminder for a booking, at nine when it has no time", () => {
  const { storage, reminders } = aSalon();
  expect([asha, noor, { ...asha, time: "18:00" }].map((each) => setReminder(storage, each))).toEqual([
    true,
    true,
    true,
  ]);
  expect(reminders()).toEqual([
    { id: "a1", at: "2026-07-17T16:30", fired: false },
    { id: "a2", at: "2026-07-17T09:00", fired: false },
  ]);
});

it("promises no alarm that cannot ring", () => {
  const { storage, get } = aSalon();
  expect(setReminder(storage, { ...asha, date: "" })).toBe(false);
  expect(setReminder({ ...storage, set: () => "full" }, asha)).toBe(false);
  for (const broken of ["[{", "{}", "[null]"]) {
    storage.set("ravelkit.reminders", broken);
    expect(setReminder(storage, asha)).toBe(false);
    get().deleteAppointment("a1");
    expect(storage.get("ravelkit.reminders")).toBe(broken);
  }
});

type State = ReturnType<ReturnType<typeof aSalon>["get"]>;

it.each<[string, (state: State) => unknown, string[]]>([
  ["done", (state) => state.updateAppointment("a1", { status: "done" }), ["a2"]],
  ["billed", (state) => state.billAppointment("a1"), ["a2"]],
  ["cancelled", (state) => state.updateAppointment("a1", { status: "cancelled" }), ["a2"]],
  ["deleted", (state) => state.deleteAppointment("a1"), ["a2"]],
  ["given a note", (state) => state.updateAppointment("a1", { note: "Late" }), ["a1", "a2"]],
])("rings only for what is still to come after a booking was %s", (_, act, left) => {
  const { storage, get, reminders } = aSalon();
  for (const booking of [asha, noor]) setReminder(storage, booking);
  act(get());
  expect(reminders().map(({ id }) => id)).toEqual(left);
});
