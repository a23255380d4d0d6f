import { expect, it, onTestFinished, vi } from "vitest";
import type { Databases } from "@/platform/platform";
import { createTestPlatform } from "@/test/testPlatform";
import { createCipher } from "../cipher/cipher";
import { newSalt, randomKeyB64 } from "../cipher/keys";
import type { Fields } from "../journal/journalOps";
import type { RecordMap } from "../record/recordFormat";
import { createBoxing } from "../staff/boxing";
import { type SaveJob, createKeeper } from "./keeper";

it("gives up what it is encrypting when another window takes the vault", async () => {
  const { databases } = createTestPlatform();
  const keeper = createKeeper(databases, { rounds: 10, olderRounds: 5 });
  await keeper.load({}, "", true);
  const owner = { secret: "482913", keyPair: randomKeyB64() };
  const job = { key: "ravelkit.vault.b", layout: [], salt: newSalt(), wraps: {}, jw: undefined, owner };
  const saving = keeper.save(job);
  await keeper.stop();
  await expect(saving).rejects.toThrow("Another window has the vault.");
  expect(await (await databases.open("ravelkit-vault", 1, [])).keys("blobs")).toEqual([]);

  await keeper.load({}, "", true);
  expect(await keeper.save(job)).toMatchObject({ heads: { [job.key]: { owner: true } } });
});

it("opens what was saved last, not what it has read or decrypted ahead before", async () => {
  const keeper = createKeeper(createTestPlatform().databases, { rounds: 10, olderRounds: 5 });
  await keeper.load({}, "", true);
  const owner = { secret: "482913", keyPair: randomKeyB64() };
  const job = { key: "ravelkit.vault.b", salt: newSalt(), wraps: {}, jw: undefined, owner };
  const save = (text: string) => keeper.save({ ...job, layout: [["invoiceSeq", { text }]] });
  const opened = async () => {
    const { reading } = (await keeper.openOwner(job.key, owner.secret))!;
    const { name, list } = (await keeper.readOn(reading!))!;
    return `${name} ${list}`;
  };

  await save("7");
  await keeper.readAhead(job.key);
  expect(await keeper.openOwner(job.key, "000000")).toBe(null);
  expect(await opened()).toBe("invoiceSeq [7]");
  await keeper.readAhead(job.key);
  await save("8");
  expect(await opened()).toBe("invoiceSeq [8]");

  await keeper.readAhead(job.key);
  await keeper.openAhead(job.key, owner.secret);
  await expect(keeper.openAhead(job.key, "000000")).rejects.toThrow(Error);
  await keeper.openAhead(job.key, owner.secret);
  expect(await keeper.openOwner(job.key, "000000")).toBe(null);
  expect(await opened()).toBe("invoiceSeq [8]");
  await keeper.readAhead(job.key);
  await keeper.openAhead(job.key, owner.secret);
  await save("9");
  expect(await opened()).toBe("invoiceSeq [9]");
});

/** A file that knows which one it is a part of, as Safari's do. */
class SafariFile extends Blob {
  whole: SafariFile = this;
  isGone = false;
  constructor(readonly parts: BlobPart[] = []) {
    super(parts);
  }
  override slice(from?: number, to?: number) {
    return Object.assign(new SafariFile([super.slice(from, to)]), { whole: this.whole });
  }
  override async arrayBuffer() {
    if (this.whole.isGone) throw new DOMException("The file is gone.", "NotFoundError");
    return super.arrayBuffer();
  }
  override text = async () => new TextDecoder().decode(await this.arrayBuffer());
  /** What the database keeps of it. */
  stored(): SafariFile {
    if (this.whole.isGone) throw new DOMException("The file is gone.", "UnknownError");
    return new SafariFile(this.parts.map((part) => (part instanceof SafariFile ? part.whole.stored() : part)));
  }
}

it("opens what it stored where the database takes the whole file for a part of it, as Safari's does", async () => {
  vi.stubGlobal("Blob", SafariFile);
  onTestFinished(() => void vi.unstubAllGlobals());
  const disk = new Map<string, { k: string; v: SafariFile }>();
  const database = {
    getAll: async () => [...disk.values()],
    async write(changes: { put: { k: string; v: SafariFile } }[]) {
      for (const { put } of changes) {
        const stored = { ...put, v: put.v.stored() };
        Object.assign(disk.get(put.k)?.v ?? {}, { isGone: true });
        disk.set(put.k, stored);
      }
    },
  };
  const start = async () => {
    const keeper = createKeeper({ open: async () => database } as unknown as Databases, { rounds: 10, olderRounds: 5 });
    await keeper.load({}, "", true);
    return keeper;
  };
  const owner = { secret: "482913", keyPair: randomKeyB64() };
  const staff = { businessKey: randomKeyB64(), ownerOnlyKey: null };
  const job: SaveJob = { key: "b", layout: [["invoiceSeq", { text: "7" }]], salt: newSalt(), wraps: {}, jw: undefined };
  const opened = async () => {
    const keeper = await start();
    const { reading } = (await keeper.openOwner("b", owner.secret))!;
    return [await keeper.readOn(reading!), await keeper.readOn(await keeper.openStaff("b", staff.businessKey))];
  };

  const first = await start();
  await first.save({ ...job, owner, staff });
  const { iv, data, head } = (await first.sealedCopy("b", "owner"))!;
  const reply = new Blob(['{"data":"', await data.text(), '"}']);
  await first.replaceOwner("b", { iv, salt: job.salt, data: reply.slice(9, -2) }, head.ownerWrap!, true);
  const both = [expect.objectContaining({ list: "[7]" }), expect.objectContaining({ list: "[7]" })];
  expect(await opened()).toEqual(both);

  const second = await start();
  for (const text of ["8", "9"]) await second.save({ ...job, layout: [["invoiceSeq", { text }]], staff });
  expect(await opened()).toEqual([both[0], expect.objectContaining({ list: "[9]" })]);
});

it("seals a copy again only when the document or its keys have changed", async () => {
  const keeper = createKeeper(createTestPlatform().databases, { rounds: 10, olderRounds: 5 });
  await keeper.load({}, "", true);
  await keeper.learn(1, ['{"id":"a"}', '{"id":"b"}']);
  const sales = (...numbers: number[]): SaveJob["layout"] => [["sales", { records: Uint32Array.from(numbers) }]];
  const owner = { secret: "482913", keyPair: randomKeyB64() };
  const staff = { businessKey: randomKeyB64(), ownerOnlyKey: null };
  let job: SaveJob = { key: "b", layout: sales(1), salt: newSalt(), wraps: {}, jw: undefined, owner, staff };
  const ivOf = async (whose: "owner" | "staff") => (await keeper.sealedCopy("b", whose))?.iv;

  async function sealedAfter(change: Partial<SaveJob>) {
    const before = { owner: await ivOf("owner"), staff: await ivOf("staff") };
    await keeper.save((job = { ...job, ...change }));
    return { owner: (await ivOf("owner")) !== before.owner, staff: (await ivOf("staff")) !== before.staff };
  }

  await keeper.save(job);
  for (const [change, sealed] of [
    [{ layout: sales(1) }, { owner: false, staff: false }],
    [{ layout: sales(2) }, { owner: true, staff: true }],
    [{ layout: sales(2, 1) }, { owner: true, staff: true }],
    [{ salt: newSalt() }, { owner: true, staff: false }],
    [{ owner: { ...owner, secret: "771204" } }, { owner: true, staff: false }],
    [{ staff: { ...staff, ownerOnlyKey: randomKeyB64() } }, { owner: false, staff: true }],
  ] as const)
    expect(await sealedAfter(change)).toEqual(sealed);
});

it.each<[string, { ownerOnlyKey?: string; isOlder?: true; isDamaged?: true }, boolean]>([
  ["that it wrote together with the owner's", {}, true],
  ["made under another key", { ownerOnlyKey: randomKeyB64() }, false],
  ["older than the owner's", { isOlder: true }, false],
  ["that is damaged", { isDamaged: true }, false],
])(
  "after an opening, takes the sealed parts from a staff copy %s: %o",
  async (_, { ownerOnlyKey, isOlder, isDamaged }, isTaken) => {
    const settings = { rounds: 10, olderRounds: 5 };
    const { databases } = createTestPlatform();
    const keeper = createKeeper(databases, settings);
    await keeper.load({}, "", true);
    const owner = { secret: "482913", keyPair: randomKeyB64() };
    const staff = { businessKey: randomKeyB64(), ownerOnlyKey: randomKeyB64() };
    const job = { key: "b", salt: newSalt(), wraps: {}, jw: undefined, owner };
    const products = (...numbers: number[]): SaveJob["layout"] => [
      ["products", { records: Uint32Array.from(numbers) }],
    ];
    const item = (id: string, cost: number) => JSON.stringify({ id, cost });

    /** The staff copy as it is stored, and as the owner sees it. */
    async function staffCopy(keys: typeof staff) {
      const cipher = createCipher(settings);
      const { iv, data } = (await keeper.sealedCopy("b", "staff"))!;
      const document = JSON.parse(await cipher.decryptWithKey(keys.businessKey, iv, await data.text())) as Fields;
      const opened = await createBoxing(cipher).unboxDocument(document, keys.ownerOnlyKey);
      return { stored: document.products as Fields[], seen: opened.document.products };
    }

    await keeper.learn(1, [item("a", 10), item("b", 20), item("a", 11)]);
    await keeper.save({ ...job, layout: products(1, 2), staff });
    if (isOlder) await keeper.save({ ...job, layout: products(3, 2) });
    const before = await staffCopy(staff);
    if (isDamaged) {
      const disk = await databases.open("ravelkit-vault", 1, []);
      const entry = (await disk.get<{ h: RecordMap }>("blobs", ["b"]))!;
      const [from, to] = entry.h.staff!;
      await disk.write([{ store: "blobs", put: { ...entry, h: { ...entry.h, staff: [from + 1, to] } } }]);
      await keeper.load({}, "", true);
    }

    await keeper.forget();
    const { reading } = (await keeper.openOwner("b", owner.secret))!;
    while (await keeper.readOn(reading!));
    await keeper.endReading(reading!, 5);
    await keeper.learn(7, [item("b", 21)]);
    const keys = { ...staff, ...(ownerOnlyKey && { ownerOnlyKey }) };
    await keeper.save({ ...job, layout: products(5, 7), staff: keys });
    const after = await staffCopy(keys);
    expect(after.seen).toEqual([
      { id: "a", cost: isOlder ? 11 : 10 },
      { id: "b", cost: 21 },
    ]);
    expect(after.stored[0]._o === before.stored[0]._o).toBe(isTaken);
  },
);
