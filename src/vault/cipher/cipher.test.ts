/*
 * Checks that the cipher opens only what the right secret sealed, and that the helpers for keys
 * and base64 undo one another. Most tests seal and open within one run, with few rounds to stay
 * quick. The last one uses the default rounds on fixed texts, so a change to the key texts, the
 * rounds or the encoding shows up there.
 */
import { expect, it } from "vitest";
import { fromBase64, toBase64 } from "./base64";
import { createCipher } from "./cipher";
import { businessKeyId, joinKeys, newSalt, randomKeyB64, sha256hex, splitKeys } from "./keys";

/**
 * Sealing uses 10 rounds. Opening tries 10 first, then 5.
 */
const FEW = { rounds: 10, olderRounds: 5 };

it("opens a text only with the secret it was sealed with, and never seals twice alike", async () => {
  const cipher = createCipher(FEW);
  const salt = newSalt();
  // Both calls run at once with the same secret and salt, so they share one derived key. Only the
  // fresh `iv` of each makes the results differ.
  const [one, two] = await Promise.all([1, 2].map(() => cipher.encryptVault("482913", salt, "₹ 1,180 उधार")));
  expect(one.iv).not.toBe(two.iv);
  expect(one.data).not.toBe(two.data);
  expect(await cipher.decryptVault("482913", salt, one.iv, one.data)).toBe("₹ 1,180 उधार");
  await expect(cipher.decryptVault("482914", salt, one.iv, one.data)).rejects.toThrow();
});

it("opens what was sealed with the older number of rounds, and seals with the present one", async () => {
  const salt = newSalt();
  // Sealed with 5 rounds, this fails at the first try with 10 and opens at the second. The reverse
  // below knows 5 rounds only and so cannot open what was sealed with 10.
  const old = await createCipher({ rounds: 5 }).encryptVault("482913", salt, "old");
  expect(await createCipher(FEW).decryptVault("482913", salt, old.iv, old.data)).toBe("old");
  const fresh = await createCipher(FEW).encryptVault("482913", salt, "new");
  await expect(
    createCipher({ rounds: 5, olderRounds: 5 }).decryptVault("482913", salt, fresh.iv, fresh.data),
  ).rejects.toThrow();
});

it.each([0, 1, 2, 3, 25_000])("writes %i bytes as base64 and reads them back", (length) => {
  // As 37 is odd, the values run through all 256 bytes before they repeat; the small lengths cover
  // each kind of padding.
  const bytes = Uint8Array.from({ length }, (_, at) => (at * 37) % 256);
  expect(toBase64(bytes)).toBe(Buffer.from(bytes).toString("base64"));
  expect(Buffer.from(fromBase64(toBase64(bytes))).equals(bytes)).toBe(true);
});

it("takes a recovery answer in any letter case, a staff PIN exactly, and neither for the other", async () => {
  const cipher = createCipher(FEW);
  const salt = newSalt();
  const key = randomKeyB64();
  const byAnswer = await cipher.wrapRecoveryKey(" Savitri Devi ", salt, key);
  expect(await cipher.unwrapRecoveryKey("savitri devi", salt, byAnswer.iv, byAnswer.data)).toBe(key);
  const byPin = await cipher.wrapStaffKey("482913", salt, key);
  expect(await cipher.unwrapStaffKey("482913", salt, byPin.iv, byPin.data)).toBe(key);
  // One blank more makes another key, as a PIN is not trimmed. The next line has the right digits,
  // but answers and PINs get different prefixes before the key is derived.
  await expect(cipher.unwrapStaffKey("482913 ", salt, byPin.iv, byPin.data)).rejects.toThrow();
  await expect(cipher.unwrapRecoveryKey("482913", salt, byPin.iv, byPin.data)).rejects.toThrow();
});

it("takes a recovery answer however a keyboard writes its dotted letters", async () => {
  // The same letter as one code point and as two. `normalize` turns both into the two-part form,
  // so they derive the same key.
  const [one, other] = ["जो\u095c", "जो\u0921\u093c"];
  const cipher = createCipher(FEW);
  const [salt, key] = [newSalt(), randomKeyB64()];
  const { iv, data } = await cipher.wrapRecoveryKey(one, salt, key);
  expect(await cipher.unwrapRecoveryKey(other, salt, iv, data)).toBe(key);
});

it("tries again after a key could not be made", async () => {
  const cipher = createCipher(FEW);
  await expect(cipher.encryptVault("482913", "no base64!", "text")).rejects.toThrow();
  // Valid base64, but of five bytes, and AES takes keys of 16, 24 or 32 only.
  await expect(cipher.encryptWithKey("c2hvcnQ=", "text")).rejects.toThrow();
  const key = randomKeyB64();
  const sealed = await cipher.encryptWithKey(key, "text");
  expect(await cipher.decryptWithKey(key, sealed.iv, sealed.data)).toBe("text");
});

it("joins two keys into one text and takes them apart again", () => {
  const [business, ownerOnly] = [randomKeyB64(), randomKeyB64()];
  // Two keys of 32 bytes make 64, the one length that `splitKeys` takes for a pair; a lone key
  // comes back unchanged.
  expect(splitKeys(joinKeys(business, ownerOnly))).toEqual({ sk: business, ok: ownerOnly });
  expect(joinKeys(business, "")).toBe(business);
  expect(splitKeys(business)).toEqual({ sk: business, ok: null });
});

it("still reads what earlier releases wrote", async () => {
  const cipher = createCipher();
  const salt = "AAECAwQFBgcICQoLDA0ODw==";
  expect(await cipher.decryptVault("482913", salt, "r851F0LCG1PhXT0s", "xEWSc6gNMYU9fWURYgaP8EoVNSidcwDDRg==")).toBe(
    "₹ 1,180",
  );
  expect(await cipher.unwrapStaffKey("482913", salt, "DHzc4xyrJWot7fmf", "4HiKHyVLcAbl2pRpY696XR2OvQ==")).toBe("AAAA");
  expect(await cipher.unwrapRecoveryKey("Pune", salt, "AVmKyZ6fP+F1T3b9", "9RiySRZTSd1aWSRsHQ4RyRw+7A==")).toBe("AAAA");
  // `normalize` changes this spelling, so `unwrapRecoveryKey` tries both forms, and it is enough
  // that one opens.
  const typed = "जो\u095c";
  expect(await cipher.unwrapRecoveryKey(typed, salt, "pAeqRpEEln8cu2uB", "GzzhJKSB14zjZ4Ky16oJi7Z9VA==")).toBe("AAAA");
  expect(await businessKeyId("AAAA")).toBe("e621cfde025c87f0");
  expect(await sha256hex("abc")).toBe("ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
});
