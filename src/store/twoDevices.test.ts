/*
 * Lets two devices of one business work apart and then sync, and checks that the merged books
 * count an event once and lose nothing. In the first table both devices do the same thing before
 * either knows of the other's; in the later tests they mostly do different things to the same
 * books. The tests share one cloud, but each opens its own pair of devices on it, the second
 * joining by the bizId of the first.
 */
import { expect, it } from "vitest";
import { aParty, aPayment, aSale, aSubject, aTeacher } from "@/test/builders";
import { firstDevice, OWNER, ownerDevice } from "@/test/cloud/devices";
import { storyCloud, syncAll } from "@/test/cloud/stories";
import type { BizState } from "./bizState";
import { partyDue } from "./parties/dues";
import { generateTimetable } from "./school/generateTimetable";
import { DEFAULT_TIMING } from "./school/week";

const cloud = await storyCloud();
const rent = { id: "rent", label: "Rent", amount: 12_000, category: "Rent", freq: "monthly" as const, active: true };
const cheque = { no: "004512", status: "pending" as const };

/**
 * The cheque of 700 is pending and the rest of the bill is marked as collected. When it bounces on
 * both devices 700 is owed, neither 1,400 nor the whole bill.
 */
const BOOKS: Partial<BizState> = {
  recurring: [{ ...rent, dayOfMonth: 5, paidPeriods: ["2026-05"], createdDate: "2026-04-01" }],
  appointments: [{ id: "a1", client: "Asha", date: "2026-07-17", time: "11:00", amount: 500, status: "upcoming" }],
  contacts: [aParty({ id: "sri" })],
  sales: [
    aSale({
      mode: "credit",
      collected: true,
      payments: [aPayment({ group: "rcpt_1", amount: 700, mode: "cheque", cheque })],
    }),
  ],
};

// The last column is the result of doing the act once. Two acts simply added up would give two
// rents of 12,000 or two bills of 500.
it.each<[what: string, act: (state: BizState) => unknown, figure: (state: BizState) => unknown, once: unknown]>([
  [
    "a month's rent is paid",
    (state) => state.payRecurring("rent", "2026-07", "5 Jul 2026"),
    ({ expenses, recurring }) => [expenses.map(({ amount }) => amount), recurring[0].paidPeriods],
    [[12_000], ["2026-05", "2026-07"]],
  ],
  [
    "a booking is billed",
    (state) => state.billAppointment("a1"),
    ({ sales }) => sales.filter(({ customer }) => customer === "Asha").map(({ amount }) => amount),
    [500],
  ],
  [
    "a cheque bounces on a bill whose rest was collected by hand",
    (state) => state.setChequeStatus("rcpt_1", "bounced", "2026-07-20"),
    ({ contacts, sales }) => partyDue(contacts[0], sales),
    700,
  ],
  [
    "the timetable is made, and a period is set by hand",
    (state) => {
      // Two lessons of Maths fill periods 1 and 2, and Art is put in period 5. Both devices make
      // these entries on their own, and three must be left rather than six.
      const [subjects, teachers] = [[aSubject("Maths", 2, ["Asha"], ["7"])], [aTeacher("Asha")]];
      const lesson = { classId: "7", sectionId: "7A" };
      const { entries } = generateTimetable({ sections: [lesson], subjects, teachers, timing: DEFAULT_TIMING });
      state.setTimetable(entries);
      state.upsertTimetableEntry({ ...lesson, day: 1, period: 5, subjectId: "Art" });
    },
    ({ timetable }) => timetable.map(({ period }) => period),
    [1, 2, 5],
  ],
])("counts once what two devices note before they sync: %s", async (_, act, figure, once) => {
  const shop = await firstDevice(cloud, BOOKS);
  const devices = [shop, await ownerDevice(cloud, shop.bizId)];
  for (const { state } of devices) {
    act(state);
    await state.whenStored();
  }
  await syncAll(...devices);
  expect(devices.map(({ state }) => figure(state))).toEqual([once, once]);
});

// The sale used 2 L of milk, so its deletion brings the stock from 8 to 10, and a second deletion
// must not make it 12. A payment on the other device keeps the sale, and the milk stays used at 8.
it.each<[what: string, act: (state: BizState) => unknown, milk: number]>([
  ["deletes that sale too", (state) => state.deleteSale("s1"), 10],
  ["is paid for it", (state) => state.addSalePayment("s1", aPayment({ amount: 100 })), 8],
])("has the right milk after one device deletes a sale of lassi and the other %s", async (_, act, milk) => {
  const shop = await firstDevice(cloud, {
    ingredients: [{ id: "milk", name: "Milk", unit: "L", stock: 8 }],
    sales: [aSale({ id: "s1", mode: "credit", kitchen: { milk: 2 } })],
  });
  const home = await ownerDevice(cloud, shop.bizId);
  shop.state.deleteSale("s1");
  act(home.state);
  await syncAll(shop, home);
  expect([shop, home].map(({ state }) => state.ingredients[0].stock)).toEqual([milk, milk]);
});

it("keeps the recipes that two devices have each written", async () => {
  const shop = await firstDevice(cloud, BOOKS);
  const home = await ownerDevice(cloud, shop.bizId);
  // The recipes are one object keyed by dish, so taking either device's whole object would lose
  // the other's entry.
  const recipes = { tea: [{ ingredientId: "milk", qty: 0.1 }], lassi: [{ ingredientId: "milk", qty: 0.2 }] };
  shop.state.setRecipe("tea", recipes.tea);
  home.state.setRecipe("lassi", recipes.lassi);
  await syncAll(shop, home);
  for (const { state } of [shop, home]) expect(state.recipes).toEqual(recipes);
});

it("knows each month as paid that one of two devices has paid", async () => {
  const shop = await firstDevice(cloud, BOOKS);
  const home = await ownerDevice(cloud, shop.bizId);
  shop.state.payRecurring("rent", "2026-06", "5 Jun 2026");
  home.state.payRecurring("rent", "2026-07", "5 Jul 2026");
  await syncAll(shop, home);
  for (const { state } of [shop, home]) {
    // Sorted because the order in which the months are merged does not matter.
    expect(state.recurring[0].paidPeriods?.toSorted()).toEqual(["2026-05", "2026-06", "2026-07"]);
    expect(state.expenses).toHaveLength(2);
  }
});

it("tells the other devices of a bill that was made on a full disk, also when the page was closed before there was room", async () => {
  const shop = await firstDevice(cloud);
  const home = await ownerDevice(cloud, shop.bizId);
  home.disk.fill("ok");
  home.state.addSale(aSale({ amount: 640 }));
  // Both answers are false: the disk has no room for the bill. It must still outlast the restart
  // and reach the shop, and do so once.
  expect([await home.state.whenStored(), await home.state.flushSave()]).toEqual([false, false]);
  await home.restart();
  expect(await home.state.unlock(OWNER.pin)).toBe(true);
  await syncAll(home, shop);
  for (const { state } of [shop, home]) expect(state.sales.map(({ amount }) => amount)).toEqual([640]);
});
