import { expect, it, onTestFinished, vi } from "vitest";
import type { BizStore } from "@/store/createBiz";
import { aProduct, aSale } from "@/test/builders";
import { settle, startDevice } from "@/test/startDevice";
import { type TestPlatform, createTestPlatform } from "@/test/testPlatform";
import type { JournalEntry } from "../journal/journalStore";
import type { RecordMap } from "../record/recordFormat";

const PIN = "482913";
const DAMAGED = "Sri Traders was opened from the staff copy. Your own copy was damaged. Please check the latest bills.";
const BEHIND =
  "Sri Traders was opened from the staff copy. Your own copy lacked some of your staff's work. Please check the latest bills.";

/** Ravi, who sees no costs, sells a bag of rice. */
async function sell(biz: BizStore, id: string) {
  biz.setState(({ sales, products }) => ({
    sales: [aSale({ id, productId: "rice", qty: 1, cost: 0 }), ...sales],
    products: products.map((product) => ({ ...product, stock: product.stock - 1 })),
  }));
  await biz.getState().whenStored();
}

async function enterAsRavi(platform: TestPlatform, id: string) {
  const biz = await startDevice(platform.test.restart());
  await biz.getState().staffAuth("ravi@sri.in", "224466");
  expect(await biz.getState().enterAsStaff(id, "st1")).toBe(true);
  return biz;
}

/** The owner has bought ten bags at 60, and Ravi has sold three of them since. */
async function afterRavisDay() {
  const platform = createTestPlatform();
  const owners = await startDevice(platform);
  await owners.getState().setupPin(PIN);
  const id = await owners.getState().createBusiness({ name: "Sri Traders", smtpPass: "mailbox-word" });
  owners.setState({
    staff: [{ id: "st1", name: "Ravi", status: "active" }],
    products: [aProduct({ id: "rice", stock: 10, cost: 60 })],
    purchaseBills: [{ id: "pur1", date: "2026-07-17", items: [], total: 600 }],
  });
  await owners.getState().setStaffLogin("st1", "ravi@sri.in", "224466", ["sales"]);
  await owners.getState().flushSave();
  const biz = await enterAsRavi(platform, id);
  for (const sale of ["s1", "s2", "s3"]) await sell(biz, sale);
  expect(await biz.getState().flushSave()).toBe(true);
  return { platform, biz, id };
}

async function openAsOwner(platform: TestPlatform, secret = PIN) {
  await settle(platform);
  const biz = await startDevice(platform.test.restart());
  expect(await biz.getState().unlock(secret)).toBe(true);
  return biz;
}

const journalOf = (platform: TestPlatform) => platform.test.restart().databases.open("ravelkit-journal", 2, []);
const loseJournal = async (platform: TestPlatform) =>
  (await journalOf(platform)).write([{ store: "ops", clear: true }]);

/** Damages or removes the entry before the last one. */
const harmEntry = (harm: "damage" | "remove") => async (platform: TestPlatform) => {
  const journal = await journalOf(platform);
  const entry = (await journal.getAll<JournalEntry>("ops")).at(-2)!;
  const damaged = { store: "ops", put: { ...entry, data: "AAAA" + entry.data } };
  await journal.write([harm === "damage" ? damaged : { store: "ops", remove: [entry.biz, entry.seq] }]);
};

async function damageOwnersCopy(platform: TestPlatform, id = "", copy: "owner" | "staff" = "owner") {
  const vault = await platform.test.restart().databases.open("ravelkit-vault", 1, []);
  const entry = (await vault.getAll<{ k: string; v: Blob; h: RecordMap }>("blobs")).find(({ k }) => k.endsWith(id))!;
  const text = await entry.v.text();
  const at = entry.h[copy]![0] + 100;
  const v = new Blob([text.slice(0, at), text[at] === "A" ? "B" : "A", text.slice(at + 1)]);
  await vault.write([{ store: "blobs", put: { ...entry, v } }]);
}

it.each([
  { mishap: "nothing", harm: async () => undefined, note: undefined },
  { mishap: "a damaged entry", harm: harmEntry("damage"), note: BEHIND },
  { mishap: "a lost entry", harm: harmEntry("remove"), note: BEHIND },
  { mishap: "a lost journal", harm: loseJournal, note: BEHIND },
  { mishap: "a damaged owner's copy", harm: damageOwnersCopy, note: DAMAGED },
])("gives the owner every bill of his staff after $mishap", async ({ harm, note }) => {
  const { platform } = await afterRavisDay();
  await harm(platform);
  expect(await (await startDevice(platform.test.restart())).getState().unlock("482914")).toBe(false);
  // His save makes the copy whole again.
  for (const told of [note, undefined]) {
    const state = (await openAsOwner(platform)).getState();
    expect(state.syncNote?.text).toBe(told);
    expect(state).toMatchObject({
      sales: ["s3", "s2", "s1"].map((id) => ({ id, cost: 60 })),
      products: [{ stock: 7, cost: 60 }],
      purchaseBills: [{ total: 600 }],
      business: { smtpPass: "mailbox-word" },
    });
    expect(await state.flushSave()).toBe(true);
  }
});

it("tells the right PIN from a wrong one when both copies are damaged", async () => {
  const { platform, id } = await afterRavisDay();
  await damageOwnersCopy(platform);
  await damageOwnersCopy(platform, id, "staff");
  const biz = await startDevice(platform.test.restart());
  for (const secret of [PIN, "482914"]) {
    expect(await biz.getState().unlock(secret)).toBe(false);
    expect(biz.getState()).toMatchObject({ locked: true, isDamaged: secret === PIN });
  }
});

it("does not blame the PIN when the database has lost the record", async () => {
  const { platform } = await afterRavisDay();
  await settle(platform);
  const vault = await platform.test.restart().databases.open("ravelkit-vault", 1, []);
  await vault.write([{ store: "blobs", clear: true }]);
  const biz = await startDevice(platform.test.restart());
  expect([await biz.getState().unlock(PIN), biz.getState().isDamaged]).toEqual([false, true]);
});

it("lets the owner in with his staff's bills though the connection went at the lock screen, and not without them", async () => {
  const { platform } = await afterRavisDay();
  await loseJournal(platform);
  const offline = () => Promise.reject(new Error("No connection"));
  const fetchCode = vi.fn<(get: () => Promise<object>) => Promise<object>>(offline);
  vi.doMock("./staffCopy", fetchCode);
  onTestFinished(() => vi.doUnmock("./staffCopy"));
  const cutOff = await startDevice(platform.test.restart());
  await expect(cutOff.getState().unlock(PIN)).rejects.toThrow();

  fetchCode.mockImplementation((get) => get());
  const biz = await startDevice(platform.test.restart());
  // As the program does at its start.
  await import("./staffCopy");
  fetchCode.mockImplementation(offline);
  expect(await biz.getState().unlock(PIN)).toBe(true);
  expect(biz.getState().sales).toHaveLength(3);
});

it("notices a lost journal although staff have filled a new one since", async () => {
  const { platform, id } = await afterRavisDay();
  await loseJournal(platform);
  const biz = await enterAsRavi(platform, id);
  for (const sale of ["s4", "s5", "s6", "s7"]) await sell(biz, sale);
  await biz.getState().flushSave();
  await sell(biz, "s8");
  const { sales, products } = (await openAsOwner(platform)).getState();
  expect([sales.length, products[0].stock]).toEqual([8, 2]);
});

it("brings back no sale whose deletion is the damaged entry", async () => {
  const { platform, biz } = await afterRavisDay();
  biz.setState(({ sales }) => ({ sales: sales.filter(({ id }) => id !== "s2") }));
  await biz.getState().whenStored();
  await sell(biz, "s4");
  await biz.getState().flushSave();
  await harmEntry("damage")(platform);
  expect((await openAsOwner(platform)).getState().sales.map(({ id }) => id)).toEqual(["s4", "s3", "s1"]);
});

it("takes no recovery answer from a staff member who damages the owner's copy", async () => {
  const { platform, biz } = await afterRavisDay();
  const securityQuestion = { id: "pet", question: "First pet's name", answer: "planted", updatedAt: "" };
  const planted = { recoveryMethod: "question", securityQuestion, _o: undefined } as const;
  biz.getState().setBusiness(planted);
  await biz.getState().flushSave();
  await damageOwnersCopy(platform);
  const { business } = (await openAsOwner(platform)).getState();
  expect([business.name, business.recoveryMethod, business.securityQuestion]).toEqual([
    "Sri Traders",
    undefined,
    undefined,
  ]);
});

it("gives a new PIN also to a business whose owner's copy is damaged, and says so when it is chosen", async () => {
  const { platform, id } = await afterRavisDay();
  await (await openAsOwner(platform)).getState().createBusiness({ name: "Sri Exports" });
  await damageOwnersCopy(platform, id);
  expect(await (await openAsOwner(platform)).getState().changeOwnerPin("771204")).toBe(true);
  const biz = await openAsOwner(platform, "771204");
  expect(await biz.getState().switchBusiness(id)).toBe(true);
  expect([biz.getState().sales.length, biz.getState().syncNote?.text]).toEqual([3, DAMAGED]);
});
