import { useMemo, useRef, useState } from "react";
import { counted } from "@/base/counted";
import { toast } from "@/kit/Toaster";
import { useBooking, useHeld } from "@/kit/useBooking";
import { nextTurn } from "@/platform/nextTurn";
import { useBiz } from "@/store/useBiz";
import type { BankBookEntry } from "./bankBook";
import { bouncedCheques } from "./bouncedCheques";
import { type ChequeEntry, hasCheque } from "./cheques";
import { DAYS_LATE, type Matches, matchStatement } from "./matchStatement";
import { readStatement, type Statement } from "./parseStatement";
import { reconciler } from "./reconciling";
import { returnedLines } from "./returns";

interface Picked extends Statement {
  file?: File;
  chosen: Matches;
  /** The places of the lines that the bank took back. */
  returned: ReadonlySet<number>;
  /** For some of these the key of the cheque that came back. Saving keeps them: their dues are still to be put right. */
  bounced: ReadonlyMap<number, string>;
  /** Those of what was in the books as banked, or as bounced, before this statement. */
  known: ReadonlySet<number>;
}

const NO_FILE: Picked = { rows: [], chosen: new Map(), returned: new Set(), bounced: new Map(), known: new Set() };

/** The statement on the screen, from picking its file to saving its matches. Nothing of it is stored. */
export function useStatement(all: readonly BankBookEntry[], unbanked: readonly BankBookEntry[]) {
  const [{ file, rows, error, question, doubt, note, chosen, returned, bounced, known }, setPicked] = useState(NO_FILE);
  const latest = useRef<File>(null);
  const { book, busy } = useBooking();
  const entries = useHeld(unbanked, busy);
  const reconcile = useMemo(() => reconciler(rows, entries, returned, bounced), [rows, entries, returned, bounced]);
  const standing = useMemo(() => reconcile(chosen), [reconcile, chosen]);
  const stillPaid = useMemo(() => {
    const keys = new Set(bounced.values());
    const isMeant = ({ key, cheque }: ChequeEntry) => keys.has(key) && cheque.status !== "bounced";
    return all.filter(hasCheque).filter(isMeant);
  }, [all, bounced]);

  async function pick(file: File) {
    latest.current = file;
    await show(file, await readStatement(file));
  }

  async function show(file: File, statement: Statement) {
    // Until the question is answered, nobody knows which rows are right.
    const rows = statement.question ? [] : statement.rows;
    const { contacts, suppliers } = useBiz.getState();
    const parties = [...contacts, ...suppliers].map(({ name }) => name);
    const found = matchStatement(rows, all, DAYS_LATE, parties);
    await nextTurn();
    if (latest.current !== file) return;
    const returned = returnedLines(rows, all);
    const open = new Set(unbanked.map(({ key }) => key));
    const isKnown = ([, key]: [number, string]) => !open.has(key);
    // What is missing or misread may be the return of a cheque.
    const cheques = new Set(statement.doubt ? all.filter(hasCheque).map(({ key }) => key) : []);
    setPicked({
      ...statement,
      rows,
      file,
      chosen: new Map([...found].filter(([, key]) => !cheques.has(key))),
      returned,
      bounced: bouncedCheques(rows, all, returned),
      known: new Set([...found].filter(isKnown).map(([at]) => at)),
    });
  }

  const answer = (statement: Statement) => void show(file!, statement);

  /** An empty key takes the line's match away. */
  const choose = (at: number, key: string) =>
    setPicked((picked) => ({ ...picked, chosen: new Map(standing.matches).set(at, key) }));

  function save() {
    book({
      write() {
        useBiz.getState().markBanked(standing.banked);
        return standing.banked.length;
      },
      reset: () => setPicked({ ...NO_FILE, bounced }),
      stored: (count) => toast(`${counted(count, "entry", "entries")} marked as in the bank.`),
    });
  }

  const name = file?.name ?? "";
  /** The cheque that a line took back, while the books call it paid. */
  const chequeAt = (at: number) => stillPaid.find(({ key }) => key === bounced.get(at));
  const shown = { name, rows, error, question, doubt, note, returned, known, ...standing, stillPaid, chequeAt };
  return { ...shown, pick, answer, choose, save, busy };
}

export type OpenStatement = ReturnType<typeof useStatement>;
