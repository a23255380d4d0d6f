import { expect, it, vi } from "vitest";
import { OWNER, firstDevice, staffDevice } from "@/test/cloud/devices";
import { RICE, bill, booksOf, minutesPass, storyCloud, syncAll } from "@/test/cloud/stories";
import { createJournalStore } from "./journalStore";

/** A fault that nobody knows of yet: the owner's device fails at one return. */
vi.mock(import("@/store/sales/saleCosts"), async (original) => {
  const costs = await original();
  const costedNote: typeof costs.costedNote = (note, ...others) => {
    if (note.reason === "Unheard of") throw new TypeError("A fault of this release.");
    return costs.costedNote(note, ...others);
  };
  return { ...costs, costedNote };
});

const cloud = await storyCloud();

it("leaves out the one entry that it fails at, keeps that, and tells the owner", async () => {
  const pc = await firstDevice(cloud, RICE);
  const ravi = await staffDevice(cloud);
  await bill(ravi, 1);
  const [{ id: invoiceId, items, date }] = ravi.state.invoices;
  ravi.state.addCreditNote({ invoiceId, date, items, restock: true, reason: "Unheard of" });
  await ravi.state.whenStored();
  await bill(ravi, 2);
  await syncAll(ravi, pc);
  const told = "Left out here, because it could not be read: a change by Ravi. Please check the latest bills.";
  for (let start = 0; start < 2; start++) {
    expect(booksOf(pc)).toEqual({ stock: 997, bills: ["INV-A0001", "INV-A0002"] });
    await vi.waitFor(() => expect(pc.state.syncNote?.text).toBe(told));
    await pc.restart();
    expect(await pc.state.unlock(OWNER.pin)).toBe(true);
  }
  minutesPass(11);
  await pc.state.flushSave();
  await syncAll(pc);
  const store = createJournalStore(pc.platform.databases);
  expect(await store.leftOut(pc.bizId)).toMatchObject([{ by: "st1" }]);
});
