import { useMemo, useRef, useState } from "react";
import { counted } from "@/base/counted";
import { toast } from "@/kit/Toaster";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useBiz } from "@/store/useBiz";
import type { BankBookEntry } from "./bankBook";
import { type Matches, matchStatement } from "./matchStatement";
import { readStatement, type Statement } from "./parseStatement";
import { reconciler } from "./reconciling";

const NO_FILE: Statement & { name: string; chosen: Matches } = { name: "", rows: [], chosen: new Map() };

/** The statement on the screen, from picking its file to saving its matches. Nothing of it is stored. */
export function useStatement(all: readonly BankBookEntry[], unbanked: readonly BankBookEntry[]) {
  const [{ name, rows, error, chosen }, setPicked] = useState(NO_FILE);
  const latest = useRef<File>(null);
  const { book, busy } = useBooking();
  const entries = useHeld(unbanked, busy);
  const reconcile = useMemo(() => reconciler(rows, entries), [rows, entries]);
  const standing = useMemo(() => reconcile(chosen), [reconcile, chosen]);

  async function pick(file: File) {
    latest.current = file;
    const statement = await readStatement(file);
    if (latest.current !== file) return;
    setPicked({ ...statement, name: file.name, chosen: matchStatement(statement.rows, all) });
  }

  /** An empty key takes the line's match away. */
  const choose = (at: number, key: string) =>
    setPicked((picked) => ({ ...picked, chosen: new Map(standing.matches).set(at, key) }));

  function save() {
    book({
      write() {
        useBiz.getState().markBanked(standing.banked);
        return standing.banked.length;
      },
      reset: () => setPicked(NO_FILE),
      stored: (count) => toast(`${counted(count, "entry", "entries")} marked as in the bank.`),
    });
  }

  return { name, rows, error, ...standing, pick, choose, save, busy };
}

export type OpenStatement = ReturnType<typeof useStatement>;
