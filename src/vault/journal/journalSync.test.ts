import { expect, it, vi } from "vitest";
import { createTestPlatform } from "@/test/testPlatform";
import { createCipher } from "../cipher/cipher";
import { randomKeyB64 } from "../cipher/keys";
import { createBoxing } from "../staff/boxing";
import { createJournal } from "./journal";
import { createJournalSync } from "./journalSync";

const BIZ = "biz_1";

function aDevice(businessKey: string, ownerOnlyKey: string | null) {
  const cipher = createCipher();
  const boxing = createBoxing(cipher);
  const journal = createJournal(createTestPlatform(), cipher, boxing, () => true);
  const keys = { businessKey, ownerOnlyKey };
  return {
    journal,
    sync: createJournalSync(journal, cipher, boxing),
    keys,
    change: (by: string, before: object, after: object) => journal.capture(BIZ, by, keys, { ...before }, { ...after }),
  };
}

it("carries changes from one device to another, and counts what both sold", async () => {
  const [businessKey, ownerOnlyKey] = [randomKeyB64(), randomKeyB64()];
  const owner = aDevice(businessKey, ownerOnlyKey);
  const ravi = aDevice(businessKey, null);
  const rice = { id: "p1", price: 50, cost: 40, stock: 10 };
  owner.change("owner", { products: [rice] }, { products: [{ ...rice, stock: 8, cost: 42 }] });
  await owner.journal.journalIdle();

  const [sent, ...others] = await owner.sync.pendingEntries(BIZ, owner.keys);
  expect(others).toEqual([]);
  await ravi.sync.storeRemoteEntries(BIZ, [{ by: sent.by, iv: sent.iv, data: sent.data, srv: 7 }], 7);
  expect(await ravi.sync.journalMeta(BIZ)).toEqual({ lastSeq: 7 });
  expect(await ravi.sync.pendingEntries(BIZ, ravi.keys)).toEqual([]);
  const copy = { products: [{ id: "p1", price: 50, cost: 0, stock: 9 }] };
  const merged = await ravi.journal.replay(BIZ, ravi.keys, copy, { seq: 0, srv: 0 });
  expect(merged.products).toMatchObject([{ cost: 0, stock: 7 }]);
  expect(ravi.journal.currentWatermark(BIZ).srv).toBe(7);

  await owner.sync.markPushed(BIZ, new Map([[sent.seq, 7]]));
  expect(await owner.sync.pendingCount(BIZ, owner.keys)).toBe(0);
  const snapshot = (seq: number) => ({ seq, state: { products: [{ id: "p1", price: 50, cost: 40, stock: 20 }] } });
  expect((await owner.sync.rebaseOnSnapshot(BIZ, owner.keys, snapshot(7))).document).toMatchObject({
    products: [{ stock: 20 }],
  });
  expect((await owner.sync.rebaseOnSnapshot(BIZ, owner.keys, snapshot(6))).document).toMatchObject({
    products: [{ stock: 18, cost: 42 }],
  });
});

it("keeps what the server does not have once a business is shared, whatever its age", async () => {
  const { journal, sync, keys, change } = aDevice(randomKeyB64(), null);
  change("owner", { sales: [] }, { sales: [{ id: "s1" }] });
  await journal.journalIdle();
  change("owner", { sales: [{ id: "s1" }] }, { sales: [] });
  await journal.journalIdle();
  const [first] = await sync.pendingEntries(BIZ, keys);
  await sync.markPushed(BIZ, new Map([[first.seq, 1]]));
  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() + 700_000 });
  try {
    const saved = (srv: number) => ({ seq: journal.journalSeq(), srv });
    // Pushed, but not pulled back: another device's entry may still come before it.
    await journal.prune(BIZ, saved(0), true);
    expect((await journal.readJournal(BIZ, keys)).entries).toHaveLength(2);
    await journal.prune(BIZ, saved(1), true);
    expect((await journal.readJournal(BIZ, keys)).entries).toMatchObject([{ ops: [{ id: "s1", d: 1 }] }]);
    await journal.prune(BIZ, saved(1), false);
    expect((await journal.readJournal(BIZ, keys)).entries).toEqual([]);
  } finally {
    vi.useRealTimers();
  }
});

it("moves the entries to new keys", async () => {
  const { journal, sync, keys, change } = aDevice(randomKeyB64(), randomKeyB64());
  change("owner", { products: [] }, { products: [{ id: "p1", cost: 40 }] });
  await journal.journalIdle();
  const [businessKey, ownerOnlyKey] = [randomKeyB64(), randomKeyB64()];
  await sync.rekeyJournal(BIZ, keys, { businessKey, ownerOnlyKey });
  expect(await journal.readJournal(BIZ, keys)).toMatchObject({ entries: [], unread: 1 });
  expect(await journal.readJournal(BIZ, { businessKey, ownerOnlyKey })).toMatchObject({
    entries: [{ ops: [{ v: { id: "p1", cost: 40 } }] }],
    unread: 0,
  });
});

it("ends an entry where a watermark is taken, and before another device's changes", async () => {
  const { journal, keys, change } = aDevice(randomKeyB64(), randomKeyB64());
  const count = (from: number, to: number) => change("owner", { invoiceSeq: from }, { invoiceSeq: to });
  count(1, 2);
  count(2, 3);
  const watermark = journal.currentWatermark(BIZ);
  count(3, 4);
  journal.applyRemote(() => count(4, 9));
  count(9, 10);
  await journal.journalIdle();

  const { entries } = await journal.readJournal(BIZ, keys);
  expect(entries.map(({ ops, seq }) => [ops, seq <= watermark.seq])).toEqual([
    [[{ k: "invoiceSeq", was: 1, v: 3 }], true],
    [[{ k: "invoiceSeq", was: 3, v: 4 }], false],
    [[{ k: "invoiceSeq", was: 9, v: 10 }], false],
  ]);
});

it("keeps a change to hundreds of items whole, in one entry", async () => {
  const { journal, sync, keys, change } = aDevice(randomKeyB64(), randomKeyB64());
  const products = Array.from({ length: 250 }, (_, at) => ({ id: `p${at}`, cost: at }));
  const filed = products.map((item) => ({ ...item, category: "Kirana" }));
  change("owner", { products }, { products: filed });
  await journal.journalIdle();
  expect(await sync.pendingEntries(BIZ, keys)).toHaveLength(1);
  expect(await journal.replay(BIZ, keys, { products }, undefined)).toEqual({ products: filed });
});
