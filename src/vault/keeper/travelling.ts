import { type Bytes, toBase64File } from "../cipher/base64";
import type { Cipher } from "../cipher/cipher";
import { isOwners, proofOf } from "../cipher/snapshotProof";
import { findFields, parseDocument } from "./documentText";
import type { createReadings } from "./readings";
import {
  type CopyKey,
  type OwnerCopy,
  type OwnersKey,
  type SealedCopy,
  copyBytes,
  readSealed,
  snapshotBody,
} from "./sealedCopy";

/** What the keeper does with copies on their way to or from a server. It touches no record, so calls may overlap. */
export function createTravelling(cipher: Cipher, readings: ReturnType<typeof createReadings>) {
  const open = async (copy: SealedCopy, key: CopyKey): Promise<Bytes> =>
    "businessKey" in key
      ? cipher.openStaffCopy(key.businessKey, await copyBytes(copy))
      : cipher.openOwnerCopy(key.secret, key.salt, copyBytes(copy));
  const openOwners = (copy: OwnerCopy, secret: string) => open(copy, { secret, salt: copy.salt });
  const documentOf = async (copy: OwnerCopy, secret: string) => parseDocument(await openOwners(copy, secret)).document;
  const ifItOpens = async (copy: OwnerCopy | undefined, secret: string) =>
    copy && documentOf(copy, secret).catch(() => undefined);

  return {
    readSealed,
    snapshotBody: async (seq: number, kid: string, copy: SealedCopy, ownerOnlyKey: string) =>
      snapshotBody(seq, kid, copy, await proofOf(seq, copy, ownerOnlyKey)),
    isOwners,

    /** Begins to read a copy. Throws when the key does not open it. */
    openSealed: async (copy: SealedCopy, key: CopyKey) => readings.begin(await open(copy, key)),

    /** Begins to read a text. */
    openText: async ({ text }: { text: Bytes }) => readings.begin(text),

    /** Hands a text back with the places of its fields. Throws when it is no document. */
    findFields: async ({ text }: { text: Bytes }) => ({ text, fields: findFields(text) }),

    /** What the cloud's copy adds to ours since the base; null when the secret does not open it. */
    async mergeCopy(
      ours: OwnerCopy,
      theirs: OwnerCopy,
      secret: string,
      base: { blob?: OwnerCopy; pending?: OwnerCopy },
    ) {
      const { reconcile } = await import("./reconcile");
      const remote = await ifItOpens(theirs, secret);
      if (!remote) return null;
      const [agreed, pending] = [await ifItOpens(base.blob, secret), await ifItOpens(base.pending, secret)];
      return reconcile(await documentOf(ours, secret), remote, agreed, pending);
    },

    /** What makes the cloud's copy out of ours; null when the secret does not open it. */
    async compareCopy(ours: OwnerCopy, theirs: OwnerCopy, secret: string) {
      const { differenceOf } = await import("./reconcile");
      const remote = await ifItOpens(theirs, secret);
      return remote ? differenceOf(await documentOf(ours, secret), remote) : null;
    },

    /** The same document under another PIN. */
    async resealCopy(copy: OwnerCopy, from: string, { secret, salt }: OwnersKey): Promise<OwnerCopy> {
      const { iv, bytes } = await cipher.sealOwnerCopy(secret, salt, await openOwners(copy, from));
      return { iv, data: new Blob(toBase64File(bytes)), salt };
    },

    /** Whether two copies hold the same text. One that the secret does not open is like no other. */
    async areAlike(one: OwnerCopy, other: OwnerCopy, secret: string): Promise<boolean> {
      if (one.iv === other.iv) return true;
      if (one.data.size !== other.data.size) return false;
      try {
        const [text, otherText] = [await openOwners(one, secret), await openOwners(other, secret)];
        if (text.length !== otherText.length) return false;
        for (let at = 0; at < text.length; at++) if (text[at] !== otherText[at]) return false;
        return true;
      } catch {
        return false;
      }
    },
  };
}
