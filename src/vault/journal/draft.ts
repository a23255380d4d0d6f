import { type Fields, isFields } from "./journalOps";

/** Walks of one list after which a map of its ids pays off. */
const WALKS = 12;

/** Records that are looked at in one step. */
const AT_ONCE = 2000;

interface DraftList {
  records: Fields[];
  isCopy: boolean;
  walks: number;
  byId?: Map<unknown, Fields>;
  /** The ids that were announced, each with its record if the list has one. */
  expected?: Map<unknown, Fields | undefined>;
}

export type Draft = ReturnType<typeof createDraft>;

/** A document while changes go into it. It is left as it is: it and each list are copied once, at their first change. */
export function createDraft(original: Fields) {
  let document = original;
  const lists = new Map<string, DraftList>();

  function write(key: string, value: unknown) {
    if (document === original) document = { ...original };
    if (value === undefined) delete document[key];
    else document[key] = value;
  }

  function listOf(key: string): DraftList {
    if (!lists.has(key))
      lists.set(key, { records: Array.isArray(document[key]) ? document[key] : [], isCopy: false, walks: 0 });
    return lists.get(key)!;
  }

  /** Most records lie where the change says. */
  function placeOf(list: DraftList, id: string, likely = 0): number {
    const { records } = list;
    if (records[likely]?.id === id) return likely;
    if (list.expected?.has(id)) {
      const record = list.expected.get(id);
      return record ? records.indexOf(record) : -1;
    }
    if (list.walks++ < WALKS) return records.findIndex((record) => record?.id === id);
    if (!list.byId) {
      list.byId = new Map();
      for (const record of records.toReversed()) if (isFields(record)) list.byId.set(record.id, record);
    }
    const record = list.byId.get(id);
    return record ? records.indexOf(record) : -1;
  }

  function splice(key: string, at: number, gone: 0 | 1, ...added: Fields[]) {
    const list = listOf(key);
    if (gone) list.byId?.delete(list.records[at].id);
    if (gone) list.expected?.set(list.records[at].id, undefined);
    for (const record of added) for (const known of [list.byId, list.expected]) known?.set(record.id, record);
    if (list.isCopy) list.records.splice(at, gone, ...added);
    else write(key, (list.records = list.records.toSpliced(at, gone, ...added)));
    list.isCopy = true;
  }

  return {
    document: () => document,
    get: (key: string) => document[key],
    /** Without a value, removes the key. */
    set(key: string, value: unknown) {
      lists.delete(key);
      if (value !== document[key]) write(key, value);
    },
    /** Looks in one walk for many records that will be asked for, which costs far less than a map of the whole list. */
    *expect(key: string, ids: Set<unknown>): Generator<void> {
      if (ids.size < WALKS) return;
      const list = listOf(key);
      const expected = new Map<unknown, Fields | undefined>([...ids].map((id) => [id, undefined]));
      for (let from = 0; from < list.records.length; from += AT_ONCE) {
        for (const record of list.records.slice(from, from + AT_ONCE))
          if (ids.has(record?.id) && !expected.get(record.id)) expected.set(record.id, record);
        yield;
      }
      list.expected = expected;
    },
    /** A record of a list with its place; the place is -1 when it is not there. */
    find(key: string, id: string, likely?: number): { at: number; record?: Fields } {
      const list = listOf(key);
      const at = placeOf(list, id, likely);
      return { at, record: list.records[at] };
    },
    insert: (key: string, at: number, record: Fields) => splice(key, at, 0, record),
    replace: (key: string, at: number, record: Fields) => splice(key, at, 1, record),
    remove: (key: string, at: number) => splice(key, at, 1),
  };
}
