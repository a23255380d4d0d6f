/*
 * Checks when a snapshot is due, how its body is cut into parts, and what its proof covers. The
 * due dates come from plain numbers and a fixed NOW, so no clock or server is involved.
 */
import { expect, it } from "vitest";
import { toBase64 } from "../cipher/base64";
import { isOwners, proofOf } from "../cipher/snapshotProof";
import { snapshotBody } from "../keeper/sealedCopy";
import { isSnapshotDue } from "./snapshotUpload";

const NOW = Date.parse("2026-07-17T12:00:00Z");

// At 10 MB the wait is 5 minutes per MB, so 49 minutes are too few and 50 are enough. At 400 MB
// that would be 2000 minutes, but a day overrules it.
it.each([
  // entries since the last one, minutes since, its MB, due
  [199, 600, 1, false],
  [200, 1, 1, true],
  // The server has started since, and left out numbers.
  [7_000_199, 600, 1, false],
  [7_000_200, 1, 1, true],
  [1, 1441, 1, true],
  [0, 1441, 1, false],
  [200, 49, 10, false],
  [200, 50, 10, true],
  [200, 1441, 400, true],
  [1, -60, 1, true],
])("%i entries and %i minutes after a snapshot of %i MB, the next is due: %s", (entries, minutes, mb, isDue) => {
  // With -60 minutes, snapAt lies an hour after NOW, which counts as long ago.
  const meta = { lastSeq: 0, snapNo: 1000, snapAt: NOW - minutes * 60_000, snapSize: mb * 1_000_000 };
  expect(isSnapshotDue(meta, 1000 + entries, NOW)).toBe(isDue);
});

it("sends 4,000,000 characters in three parts", async () => {
  const text = "abcdefg1".repeat(500_000);
  const { parts, ...fields } = JSON.parse(await snapshotBody(7, "kid1", { iv: "aXY=", data: new Blob([text]) }).text());
  expect(fields).toEqual({ seq: 7, kid: "kid1", iv: "aXY=" });
  expect(parts.map((part: string) => part.length)).toEqual([1_800_000, 1_800_000, 400_000]);
  // Compared outside expect, so that a failure does not print millions of characters.
  expect(parts.join("") === text).toBe(true);
});

it("travels with a proof of its number and its contents, which only the owner-only key can make", async () => {
  const [key, otherKey] = [2, 3].map((fill) => toBase64(new Uint8Array(32).fill(fill)));
  const copy = { iv: "AAECAwQFBgcICQoL", data: new Blob(["c2VhbGVk"]) };
  const proof = await proofOf(7, copy, key);
  // Other devices of the owner check this one: it can never change.
  expect(proof).toBe("JPDHb6Q0QGE0+9atLVheN7IV0ZrqXi1C+iWdjE1DraY=");
  expect(JSON.parse(await snapshotBody(7, "kid1", copy, proof).text())).toMatchObject({ iv: copy.iv, proof });
  const others = { ...copy, data: new Blob(["c2VhbGVl"]) };
  // After the valid call, each one changes a single input: number, contents, key or proof.
  expect([
    await isOwners(7, copy, proof, key),
    await isOwners(8, copy, proof, key),
    await isOwners(7, others, proof, key),
    await isOwners(7, copy, proof, otherKey),
    await isOwners(7, copy, "", key),
  ]).toEqual([true, false, false, false, false]);
});
