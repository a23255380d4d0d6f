import { createPauses } from "@/platform/inSlices";
import type { Cipher } from "../cipher/cipher";
import { type Fields, type JournalOp, isFields, recordsIn } from "../journal/journalOps";
import {
  type OwnerBox,
  boxFor,
  byStaff,
  isBoxed,
  isHidden,
  isOwnersToDelete,
  isOwnerOnly,
  isPartlyHidden,
  isPay,
  isWriter,
  joinRecord,
  LOG,
  splitRecord,
  STAFF_VIEW_DEFAULTS,
  staffChange,
  staffView,
  withOwnersFields,
  withoutOwnersChanges,
  withoutOwnersFields,
} from "./ownerOnly";

/** Records sealed at the same time, between which the page can go on. */
const AT_ONCE = 100;

type Key = string | null | undefined;

async function inTurns<T, R>(items: T[], each: (item: T) => R | Promise<R>): Promise<R[]> {
  const done: R[] = [];
  const pauseWhenDue = createPauses();
  for (let from = 0; from < items.length; from += AT_ONCE) {
    if (from > 0) await pauseWhenDue();
    done.push(...(await Promise.all(items.slice(from, from + AT_ONCE).map(each))));
  }
  return done;
}

const asWritten = (_key: string, value: unknown): unknown => value;

export type Boxing = ReturnType<typeof createBoxing>;

/**
 * Seals what is the owner's alone inside a document that staff can open. The sealed part of a record travels in its
 * field `_o`; staff devices pass it on unread. `loadCheck` fetches what puts right the fields that somebody else has written.
 */
export function createBoxing(cipher: Cipher, loadCheck: () => Promise<typeof asWritten> = async () => asWritten) {
  /** What each record was sealed to: a new text would look like a change. */
  const boxed = new WeakMap<Fields, { key: string; record: Promise<Fields> }>();

  async function sealBox(key: string, box: OwnerBox): Promise<string> {
    const { iv, data } = await cipher.encryptWithKey(key, JSON.stringify(box));
    return `${iv}.${data}`;
  }

  /** The sealed part of a record; null for one that this key does not open, or that belongs to another record. */
  async function openBox(key: string, collection: string, record: Fields): Promise<OwnerBox | null> {
    const sealed = record._o;
    if (typeof sealed !== "string") return null;
    const dot = sealed.indexOf(".");
    try {
      const box = JSON.parse(await cipher.decryptWithKey(key, sealed.slice(0, dot), sealed.slice(dot + 1)));
      return boxFor(collection, record, box as OwnerBox);
    } catch {
      return null;
    }
  }

  /** The record as staff may store it. */
  function boxRecord(collection: string, record: Fields, key: string): Fields | Promise<Fields> {
    const { open, box } = splitRecord(collection, record);
    return box ? sealBox(key, box).then((_o) => ({ ...open, _o })) : record;
  }

  /** The same for a record that the page holds: one that did not change keeps the very same sealed text. */
  function boxHeldRecord(collection: string, record: Fields, key: string): Fields | Promise<Fields> {
    const known = boxed.get(record);
    if (known?.key === key) return known.record;
    const made = boxRecord(collection, record, key);
    if (!(made instanceof Promise)) return made;
    boxed.set(record, { key, record: made });
    made.catch(() => boxed.delete(record));
    return made;
  }

  /**
   * The record as this device may see it; null when all of it is hidden. Where its sealed part does not open, the owner
   * keeps what he has in his own one.
   */
  async function openRecord(
    collection: string,
    written: Fields,
    key: Key,
    ownOf?: (record: Fields) => Fields | undefined,
  ): Promise<Fields | null> {
    const record = withoutOwnersFields(collection, written);
    if (!key) return isHidden(collection) && "_o" in record ? null : staffView(collection, record);
    let box = await openBox(key, collection, record);
    const hasBox = "_o" in record || collection === "business";
    const own = box || !hasBox ? undefined : ownOf?.(record);
    if (own) ({ box } = splitRecord(collection, own));
    const whole = box ? joinRecord(collection, record, box) : record;
    // A deleted item that is kept as its author saw it.
    if (collection === "deletedRecords" && isFields(whole.seen))
      return { ...whole, seen: await openRecord(collection, whole.seen, key) };
    return collection === LOG ? openImport(box ? whole : byStaff(whole), key) : whole;
  }

  /** An import by staff remembers items and suppliers as staff saw them; undone by the owner, they need what is sealed. */
  async function openImport(entry: Fields, key: string): Promise<Fields> {
    const undo = entry.undo as { importData?: { prev?: Record<string, Fields[] | undefined> } } | undefined;
    const { prev } = undo?.importData ?? {};
    const opened: Fields = {};
    for (const list of ["products", "suppliers"]) {
      const records = prev?.[list];
      if (records?.some((record) => "_o" in record))
        opened[list] = await inTurns(records, (record) => openRecord(list, record, key));
    }
    if (Object.keys(opened).length === 0) return entry;
    return { ...entry, undo: { ...undo, importData: { ...undo?.importData, prev: { ...prev, ...opened } } } };
  }

  const boxValue = async (collection: string, value: unknown, key: string): Promise<unknown> => {
    if (Array.isArray(value))
      return inTurns(value, (record) => (isFields(record) ? boxHeldRecord(collection, record, key) : record));
    return collection === "business" && isFields(value) ? boxHeldRecord(collection, value, key) : value;
  };

  /** Opens a list or the profile, of which the owner has `own`; records that stay hidden are handed to `aside`. */
  async function openValue(
    collection: string,
    value: unknown,
    key: Key,
    aside: (record: Fields) => void,
    own?: unknown,
  ) {
    if (!Array.isArray(value)) {
      if (collection !== "business" || !isFields(value)) return value;
      const profile = await openRecord(collection, value, key, () => own as Fields | undefined);
      // A sealed part of the profile may be an old one.
      return key && own ? withOwnersFields(profile!, { ownersWord: (own as Fields).ownersWord }) : profile;
    }
    let known: Map<unknown, Fields> | undefined;
    const ownOf = ({ id }: Fields) => {
      known ??= new Map(recordsIn(own).map((record) => [record.id, record]));
      return known.get(id);
    };
    const opened = await inTurns(value, (record) =>
      isFields(record) ? openRecord(collection, record, key, ownOf) : record,
    );
    return opened.filter((record, at) => {
      if (record === null && value[at] !== null) aside(value[at]);
      return record !== null || value[at] === null;
    });
  }

  async function boxOp(op: JournalOp, key: string): Promise<JournalOp> {
    const { k, id, v } = op;
    if (isOwnersToDelete(k) && op.d) return { ...op, v: { id, _o: await sealBox(key, { k, id, v: {}, d: 1 }) } };
    if (!isBoxed(k) || (op.d && !v) || op.o) return op;
    if (id === undefined && !op.f) return { ...op, v: await boxValue(k, v, key) };
    if (!isFields(v)) return op;
    const { open, box } = splitRecord(k, v);
    if (!box) return op;
    const sealedOp: JournalOp = { ...op };
    if (op.f) {
      const hidden = op.f.filter((field) => isOwnerOnly(k, field));
      if (hidden.length > 0) box.f = hidden;
      sealedOp.f = op.f.filter((field) => !isOwnerOnly(k, field));
      if (hidden.length > 0 || op.f.some((field) => isPartlyHidden(k, field))) sealedOp.f.push("_o");
    }
    if (isFields(op.was)) {
      const former = Object.entries(op.was);
      const hidden = former.filter(([field]) => isOwnerOnly(k, field));
      const seen = former.filter(([field]) => !isOwnerOnly(k, field));
      if (hidden.length > 0) box.w = Object.fromEntries(hidden);
      if (seen.length > 0) sealedOp.was = Object.fromEntries(seen);
      else delete sealedOp.was;
    }
    sealedOp.v = { ...open, _o: await sealBox(key, box) };
    return sealedOp;
  }

  async function openOp(written: JournalOp, key: Key, isOthers: boolean): Promise<JournalOp | null> {
    const op = isBoxed(written.k) ? withoutOwnersChanges(written) : written;
    const { k, v } = op;
    if (key && (isPay(k) ? !op.o : k === LOG && op.d)) {
      const box = op.id !== undefined && isFields(v) ? await openBox(key, k, v) : null;
      if (!box || box.d !== op.d) return null;
    }
    if (isOwnersToDelete(k) && op.d) return { k, id: op.id, d: 1 };
    if (!isBoxed(k) || (op.d && !v)) return op;
    if (op.o) return key || !isHidden(k) ? op : null;
    if (op.id === undefined && !op.f) return { ...op, v: await openValue(k, v, key, () => undefined) };
    if (!isFields(v)) return op;
    if (!key) return isOthers || "_o" in v ? staffChange(op) : op;
    const { f } = op;
    const box = await openBox(key, k, v);
    if (!box) {
      const { _o: closed, ...open } = v;
      if (closed !== undefined && isHidden(k)) return null;
      const seen = k === LOG ? await openImport(byStaff(open), key) : open;
      return { ...op, v: seen, ...(f && { f: f.filter((field) => field !== "_o" && !isWriter(k, field)) }) };
    }
    // An undo by staff puts back the neutral value that they saw, which stands for the sealed one.
    const isTheirs = (field: string) => !(field in STAFF_VIEW_DEFAULTS) || v[field] !== STAFF_VIEW_DEFAULTS[field];
    const theirs = f?.filter((field) => field !== "_o" && isOwnerOnly(k, field) && isTheirs(field));
    const opened: JournalOp = { ...op, v: joinRecord(k, v, box, theirs) };
    if (f) {
      const others = f.filter((field) => field !== "_o");
      const word = "ownersWord" in box.v ? ["ownersWord"] : [];
      opened.f = [...new Set([...others, ...(f.includes("_o") ? (box.f ?? []) : []), ...word])];
    }
    // Else it is the sealed part of an earlier change, which travels on with the record.
    if (box.w && (!f || f.includes("_o"))) opened.was = { ...(isFields(op.was) ? op.was : {}), ...box.w };
    return opened;
  }

  /** Without that code, all is taken as it was written: a lost bill would be worse. */
  const sound = () => loadCheck().catch(() => asWritten);

  return {
    boxRecord,

    /** The document as it may be encrypted for staff. */
    async boxDocument(document: Fields, key: Key): Promise<Fields> {
      if (!key) return document;
      const staffs = { ...document };
      for (const [name, value] of Object.entries(document))
        if (isBoxed(name)) staffs[name] = await boxValue(name, value, key);
      return staffs;
    },

    /**
     * The document as this device may see it, and the records set aside because all of them is hidden. `own` is what the
     * owner has of the business: somebody else may have tampered with the sealed parts.
     */
    async unboxDocument(
      document: Fields,
      key: Key,
      own: Fields = {},
    ): Promise<{ document: Fields; setAside: Record<string, Fields[]> }> {
      const soundValue = await sound();
      const seen: Fields = {};
      const setAside: Record<string, Fields[]> = {};
      for (const [name, written] of Object.entries(document)) {
        const value = (seen[name] = soundValue(name, written));
        if (isBoxed(name))
          seen[name] = await openValue(name, value, key, (record) => (setAside[name] ??= []).push(record), own[name]);
      }
      return { document: seen, setAside };
    },

    boxJournalOps: async (ops: JournalOp[], key: Key): Promise<JournalOp[]> =>
      key ? inTurns(ops, (op) => boxOp(op, key)) : ops,

    /** Staff have no key to seal what they bought: from other staff, who may not see it either, it comes open (`isOthers`). */
    async unboxJournalOps(ops: JournalOp[], key: Key, isOthers = false): Promise<JournalOp[]> {
      const soundValue = await sound();
      // A null says that there was no such field.
      const soundFormer = (k: string, was: Fields) => {
        const known = Object.entries(was).filter(([, value]) => value !== null);
        return { ...was, ...(soundValue(k, Object.fromEntries(known)) as Fields) };
      };
      const soundOp = ({ k, v, was, ...op }: JournalOp): JournalOp => ({
        ...op,
        k,
        ...(v !== undefined && { v: soundValue(k, v) }),
        ...(was !== undefined && { was: isFields(was) ? soundFormer(k, was) : soundValue(k, was) }),
      });
      return (await inTurns(ops, (op) => openOp(soundOp(op), key, isOthers))).filter((op) => op !== null);
    },
  };
}
