import type { Cipher } from "../cipher/cipher";
import { businessKeyId } from "../cipher/keys";
import type { JournalKeys } from "../journal/openEntry";
import { readCopy, type VaultRecord } from "../record/recordFormat";
import { SEALING_RULES } from "../staff/ownerOnly";
import { type FieldText, findFields, valueTexts } from "./documentText";
import type { createTextCache } from "./textCache";

/** A business that was opened from the owner's copy, and the staff's copy beside it, which held the same. */
interface OpenedCopy {
  reading: number;
  staff: Blob;
  boxedUnder: string;
  /** Once it is read. */
  fields?: FieldText[];
}

/** Names the key of the owner's parts and what is sealed with it. */
export const sealingId = (ownerOnlyKey: string) => businessKeyId(SEALING_RULES + ownerOnlyKey);

const sizes = (fields: FieldText[]) => fields.map(({ name, edges }) => `${name} ${edges.length}`).join();

/**
 * Spares the first save after an opening to seal the owner's parts of every record once more: for those that did not
 * change since, the staff's copy on the disk has them sealed.
 */
export function createOpenedBoxes(cipher: Cipher, texts: ReturnType<typeof createTextCache>) {
  let opened: OpenedCopy | null = null;

  return {
    begin(reading: number, { staff, head: { boxedUnder } }: VaultRecord) {
      opened = staff && boxedUnder ? { reading, staff, boxedUnder } : null;
    },

    end(reading: number, fields: FieldText[]) {
      if (opened?.reading === reading) opened.fields = fields;
    },

    /** Before a staff's copy is written. Under another key or other rules all is sealed anew. */
    async take({ businessKey, ownerOnlyKey }: JournalKeys) {
      const from = opened;
      opened = null;
      if (!from?.fields || !ownerOnlyKey || from.boxedUnder !== (await sealingId(ownerOnlyKey))) return;
      const text = await readCopy(from.staff)
        .then((copy) => cipher.openStaffCopy(businessKey, copy))
        .catch(() => null);
      const fields = text && findFields(text);
      if (fields && sizes(fields) === sizes(from.fields)) texts.openBoxed(valueTexts(text, fields), ownerOnlyKey);
    },

    forget: () => void (opened = null),
  };
}
