import type { ImportUndo } from "../records/activity";
import type { ImportBatch } from "../records/stock";
import type { Slice } from "../slice";

export interface ImportActions {
  /** Takes over items, parties, suppliers and old bills from a spreadsheet. The result undoes it. */
  importBatch(batch: ImportBatch): ImportUndo;
  /** Takes an import back. Sales made since then stay in the stock. */
  undoImport(undo: ImportUndo): void;
}

export const importActions = (_: Slice): ImportActions => ({}) as ImportActions;
