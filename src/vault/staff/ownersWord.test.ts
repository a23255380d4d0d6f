/*
 * Checks how the owner's dated word on each thing he sets decides what his books hold. One test
 * syncs two owner devices through a shared cloud, while the others call `asOwnerSaid` and
 * `heardFrom` directly on small hand-made books. What the word does not bear out falls back to
 * neutral values, and login fields known only from the word must survive.
 */
import { expect, it, vi } from "vitest";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { firstDevice, ownerDevice } from "@/test/cloud/devices";
import { storyCloud, syncAll } from "@/test/cloud/stories";
import { asOwnerSaid, heardFrom } from "./ownersWord";

const cloud = await storyCloud();
const bank = (id: string) => ({ id, bankName: "SBI", accountNumber: `11${id}`, ifsc: "SBIN0000001" });

it("has on both devices of an owner what he set last, and the bank accounts that he added on either", async () => {
  const pc = await firstDevice(cloud);
  const phone = await ownerDevice(cloud, pc.bizId);
  phone.state.setBusiness({ upiId: "first@upi", bankAccounts: [bank("1")] });
  await phone.state.whenStored();
  // The later `at` wins; at equal times `laterWord` would compare the words as text instead.
  vi.setSystemTime(Date.now() + 1000);
  pc.state.setBusiness({ upiId: "last@upi", bankAccounts: [bank("2")] });
  await syncAll(pc, phone);
  await syncAll(pc, phone);
  for (const { state } of [pc, phone]) {
    expect(state.business.upiId).toBe("last@upi");
    // Each account has its own entry, such as "1 account", so neither list replaces the other.
    expect(state.business.bankAccounts?.map(({ id }) => id).toSorted()).toEqual(["1", "2"]);
  }
  // Clearing leaves an entry with a time but no value, which outdates the phone's older one.
  pc.state.setBusiness({ bankAccounts: [bank("2")], upiId: "" });
  await syncAll(pc, phone);
  expect(phone.state.business).toMatchObject({ upiId: "", bankAccounts: [bank("2")] });
});

it("believes nobody on a new device that the owner's word has not reached", () => {
  const business = { ...EMPTY_BUSINESS, name: "Sri Traders", upiId: "ravi@upi" };
  const staff = [{ id: "st1", name: "Ravi", status: "active", loginEmail: "ravi@sri.in", perms: ["undo"] }] as const;
  const { books, wrong } = asOwnerSaid({ business, staff }, { business: EMPTY_BUSINESS, staff: [] });
  expect(books).toMatchObject({ business: { name: "Sri Traders", upiId: "" }, staff: [{ loginEmail: "", perms: [] }] });
  // The other devices may know better.
  expect(wrong).toEqual([]);
});

it("keeps what only a newer release has the owner say of a login", () => {
  const ravi = { id: "st1", name: "Ravi", status: "active", loginEmail: "ravi@sri.in", loginHours: "9-18" } as const;
  const ownersWord = { "st1 login": { at: 1, v: { loginEmail: "ravi@sri.in", loginHours: "9-18" } } };
  const books = { business: { ...EMPTY_BUSINESS, ownersWord }, staff: [ravi] };
  // `loginHours` counts because `said` also looks at the field names in the word.
  expect(asOwnerSaid(books)).toEqual({ books, wrong: [] });
  const moved = { ...books, staff: [{ ...ravi, loginEmail: "r@sri.in" }] };
  expect(heardFrom(books, moved)?.ownersWord?.["st1 login"].v).toEqual({ loginEmail: "r@sri.in", loginHours: "9-18" });
});
