import { type Fields, type JournalOp, isFields, recordsIn } from "../journal/journalOps";
import { mergeMultiset } from "../journal/merge3";

const isNew = ({ id, d, f }: JournalOp) => id !== undefined && !d && !f;
const stockLogOf = (item: unknown) => (isFields(item) ? recordsIn(item.stockLog) : []);
const lineName = (id: unknown, { date, time, delta, reason, after }: Fields) =>
  JSON.stringify([id, date, time, delta, reason, after]);

/** What some changes leave in the books that nothing else would, by name. */
function tracesOf(ops: JournalOp[]) {
  const made = (isLog: boolean) =>
    ops.filter((op) => isNew(op) && (op.k === "auditLogs") === isLog).map(({ id }) => id);
  const stockLines = ops
    .filter(({ k, f }) => k === "products" && f?.includes("stockLog"))
    .flatMap(({ id, v, was }) =>
      recordsIn(mergeMultiset(stockLogOf(was), stockLogOf(v), [])).map((line) => lineName(id, line)),
    );
  return { logLines: made(true), records: made(false), stockLines };
}

/**
 * Before a device joins, its work may have reached the others by the cloud copy. Makes the test of whether the server's
 * snapshot and entries have one of its unsent entries. See "Starting from a snapshot" in docs/sync.md.
 */
export function cameByCopy(snapshot: Fields, entries: { ops: JournalOp[] }[], agreedAt: number | null) {
  const later = new Set(entries.flatMap(({ ops }) => Object.values(tracesOf(ops)).flat()));
  const known = new Map<string, Set<unknown>>();
  /** Only the lists that an unsent entry names are looked through. */
  function tracesIn(list: string) {
    if (!known.has(list)) {
      const lines = (record: Fields) => stockLogOf(record).map((line) => lineName(record.id, line));
      known.set(list, new Set(recordsIn(snapshot[list]).flatMap((record) => [record.id, ...lines(record)])));
    }
    return known.get(list)!;
  }

  return (ops: JournalOp[], seq: number): boolean => {
    const isThere = (trace?: string) => later.has(trace) || ops.some(({ k }) => tracesIn(k).has(trace));
    const { logLines, records, stockLines } = tracesOf(ops);
    if (logLines.length > 0 && logLines.every(isThere)) return true;
    // What adds to nothing does no harm a second time.
    if (ops.every(({ was }) => was === undefined)) return false;
    if (records.length > 0) return records.every(isThere);
    if (logLines.length > 0) return false;
    // The running number begins with the time.
    return stockLines.length > 0 ? stockLines.every(isThere) : seq < 1000 * (agreedAt ?? 0);
  };
}
