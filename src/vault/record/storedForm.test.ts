/*
 * Holds the stored form of a business fixed from both sides. A record, a journal entry and the
 * small texts are built by hand, a new store opens and saves them, and the result is decrypted
 * with the same helpers. The key derived from the PIN opens the owner's copy and `ownerWrap`, the
 * business key opens the staff copy and the journal, and the owner-only key opens the boxes inside
 * the staff copy. Because the helpers share nothing with the store's own encryption, a change made
 * to both its reading and its writing still fails here.
 */
import { expect, it } from "vitest";
import { createBiz } from "@/store/createBiz";
import { EMPTY_STATE, PERSISTED_KEYS, persistedDocument } from "@/store/records/document";
import { aSale } from "@/test/builders";
import { settle } from "@/test/startDevice";
import { createTestPlatform } from "@/test/testPlatform";

/**
 * What other releases and other devices read and write, made here with the browser's cryptography alone. When this
 * fails, businesses that were stored before no longer open.
 */
const PIN = "482913";
const STAFF_PIN = "224466";
const SALT = "AAECAwQFBgcICQoLDA0ODw==";
const [BUSINESS_KEY, OWNER_ONLY_KEY] = [1, 2].map((fill) => base64(new Uint8Array(32).fill(fill)));
/**
 * The business key comes first, then the owner-only key, 64 bytes in one base64 text. The two
 * differ, so a swap would show.
 */
const KEY_PAIR = base64(Buffer.concat([bytes(BUSINESS_KEY), bytes(OWNER_ONLY_KEY)]));

interface Sealed {
  iv: string;
  data: string;
}

function base64(buffer: ArrayBuffer | Uint8Array) {
  return Buffer.from(buffer as ArrayBuffer).toString("base64");
}
/**
 * Copies into an array with a buffer of its own, as a `Buffer` may be a view into a larger shared
 * one.
 */
function bytes(text: string) {
  return new Uint8Array(Buffer.from(text, "base64"));
}

/**
 * The default number of rounds is what the store must use for the owner and for logins it wraps
 * anew; the older login passes its own, lower number.
 */
async function derive(input: string, salt: string, iterations = 600_000) {
  const text = new TextEncoder().encode(input);
  const material = await crypto.subtle.importKey("raw", text, "PBKDF2", false, ["deriveKey"]);
  const by = { name: "PBKDF2", hash: "SHA-256", salt: bytes(salt), iterations };
  return crypto.subtle.deriveKey(by, material, { name: "AES-GCM", length: 256 }, false, ["encrypt", "decrypt"]);
}
const raw = (key: string) => crypto.subtle.importKey("raw", bytes(key), "AES-GCM", false, ["encrypt", "decrypt"]);

/**
 * Bytes are sealed as they are, anything else as JSON. The stored form needs the difference: a
 * staff wrap holds the 32 raw bytes of the business key, while `ownerWrap` holds the key pair's
 * base64 text, encoded as bytes.
 */
async function seal(key: CryptoKey, plain: Uint8Array<ArrayBuffer> | object): Promise<Sealed> {
  const iv = crypto.getRandomValues(new Uint8Array(12));
  const text = plain instanceof Uint8Array ? plain : new TextEncoder().encode(JSON.stringify(plain));
  return { iv: base64(iv), data: base64(await crypto.subtle.encrypt({ name: "AES-GCM", iv }, key, text)) };
}
/**
 * AES-GCM rejects a wrong key or altered data, so each successful call also proves which key the
 * store sealed with.
 */
const unseal = async (key: CryptoKey, { iv, data }: Sealed) =>
  Buffer.from(await crypto.subtle.decrypt({ name: "AES-GCM", iv: bytes(iv) }, key, bytes(data)));
const parsed = async (key: CryptoKey, sealed: Sealed) => JSON.parse(String(await unseal(key, sealed)));

it("opens what other releases stored, and stores what they open", async () => {
  const [owner, staff, ownerOnly] = [
    await derive(`hatuvesk:${PIN}`, SALT),
    await raw(BUSINESS_KEY),
    await raw(OWNER_ONLY_KEY),
  ];
  const ravi = { id: "st1", name: "Ravi", status: "active", loginEmail: "ravi@sri.in", perms: ["sales"] };
  const document = { ...persistedDocument(EMPTY_STATE), staff: [ravi], sales: [aSale({ id: "s1", cost: 60 })] };
  // What staff may not see of a sale leaves their copy and travels in `_o`, sealed, as iv and data
  // with a dot between. Base64 has no dot, so the text can be split there again.
  const box = await seal(ownerOnly, { k: "sales", id: "s1", v: { cost: 60 } });
  const { cost: _, ...seen } = document.sales[0];
  // Both copies reach up to entry 1000. The journal entry below has 1001, so it is not in them yet
  // and must be applied on opening.
  const watermark = { seq: 1000, srv: 0 };
  const record = {
    v: 2,
    salt: SALT,
    owner: await seal(owner, document),
    staff: await seal(staff, { ...document, sales: [{ ...seen, _o: `${box.iv}.${box.data}` }] }),
    // A login from the time of fewer rounds.
    wraps: {
      st1: {
        salt: SALT,
        ...(await seal(await derive(`hatuvesk:staff:${STAFF_PIN}`, SALT, 150_000), bytes(BUSINESS_KEY))),
      },
    },
    ownerWrap: await seal(owner, new TextEncoder().encode(KEY_PAIR)),
    jw: { owner: watermark, staff: watermark },
  };
  // Index 0 puts this sale in front, which is why s2 is expected before s1 from here on.
  const change = { k: "sales", id: "s2", i: 0, v: aSale({ id: "s2", cost: 0 }) };

  const platform = createTestPlatform();
  const key = "ravelkit.vault.biz_1";
  const vault = await platform.databases.open("ravelkit-vault", 1, [{ name: "blobs", keyPath: ["k"] }]);
  await vault.write([{ store: "blobs", put: { k: key, v: JSON.stringify(record) } }]);
  const shapes = [{ name: "ops", keyPath: ["biz", "seq"] }, { name: "meta" }];
  const journal = await platform.databases.open("ravelkit-journal", 2, shapes);
  const entry = { biz: "biz_1", seq: 1001, t: 1, by: "owner", ...(await seal(staff, [change])) };
  await journal.write([{ store: "ops", put: entry }]);
  const businesses = [{ id: "biz_1", name: "Sri Traders", updatedAt: "2026-01-01T00:00:00.000Z" }];
  platform.storage.set("ravelkit.meta.v2", JSON.stringify({ salt: SALT, activeId: "biz_1", businesses }));
  platform.storage.set("ravelkit.authidx.v1", JSON.stringify([{ ...ravi, bizId: "biz_1", staffId: "st1" }]));

  const biz = createBiz(platform);
  const act = biz.getState();
  await act.checkVault();
  // Runs while the vault is still locked, and has to open the wrap made with fewer rounds.
  expect(await act.staffAuth("ravi@sri.in", STAFF_PIN)).toHaveLength(1);
  expect(await act.unlock(PIN)).toBe(true);
  expect(biz.getState().sales).toMatchObject([{ id: "s2" }, { id: "s1", cost: 60 }]);
  expect(await act.flushSave()).toBe(true);
  await settle(platform);

  const stored = await vault.get<{ v: Blob }>("blobs", [key]);
  const now = JSON.parse(await stored!.v.text()) as typeof record;
  // The order counts here: `Object.keys` gives the members as they stand in the stored text.
  expect(Object.keys(now)).toEqual(["v", "salt", "owner", "staff", "wraps", "ownerWrap", "jw"]);
  expect([now.v, now.salt, Object.keys(now.jw)]).toEqual([2, SALT, ["owner", "staff"]]);
  const ownersCopy = await parsed(owner, now.owner);
  // Names that are undefined in the empty state are left out, because JSON drops such members.
  expect(Object.keys(ownersCopy)).toEqual(PERSISTED_KEYS.filter((name) => EMPTY_STATE[name] !== undefined));
  expect(ownersCopy.sales).toEqual(biz.getState().sales);
  const { _o, ...sale } = (await parsed(staff, now.staff)).sales[1];
  // Index 1 is s1, now behind s2. Staff get the new link to the contact but still no `cost`, which
  // must be in the box.
  expect(sale).toEqual({ ...seen, custId: ownersCopy.contacts[0].id });
  const [iv, data] = _o.split(".");
  expect(await parsed(ownerOnly, { iv, data })).toEqual({ k: "sales", id: "s1", v: { cost: 60 } });
  expect(String(await unseal(owner, now.ownerWrap))).toBe(KEY_PAIR);
  const { salt, ...wrap } = now.wraps.st1;
  // Derived with the default rounds, although the login was stored with 150,000: by now it has
  // been wrapped again at the higher number.
  expect(base64(await unseal(await derive(`hatuvesk:staff:${STAFF_PIN}`, salt), wrap))).toBe(BUSINESS_KEY);
  const entries = await journal.getAll<Sealed & { by: string; seq: number }>("ops");
  const last = entries.at(-1)!;
  // Sorted, so unlike for the record, the order of an entry's members is left open.
  expect(Object.keys(last).toSorted()).toEqual(["biz", "by", "data", "iv", "seq", "t"]);
  // `toMatchObject` compares the length of lists too, so the last entry must hold exactly these
  // six changes in this order.
  expect(await parsed(staff, last)).toMatchObject([
    { k: "business" },
    { k: "sales", id: "s2", f: ["custId"] },
    { k: "sales", id: "s1", f: ["custId"] },
    { k: "contacts", i: 0, v: { name: "Sri Traders" } },
    { k: "auditLogs", i: 0, v: { action: "security.unlock" } },
    { k: "auditLogs", i: 1, v: { action: "crm.contacts_create" } },
  ]);
});
