import { EMPTY_STATE } from "./records/document";
import { costSoldGoods } from "./sales/firstCosts";
import type { Slice } from "./slice";

export interface OpeningActions {
  /** Puts right in the owner's books, as they open, what they lacked until now. */
  mendBooks(): void;
}

export const openingActions = ({ get, set, scheduleSave }: Slice): OpeningActions => ({
  mendBooks() {
    get().migrateLegacyTeachers();
    get().importSaleBuyers();
    const { sales } = get();
    costSoldGoods({ get, set }, EMPTY_STATE);
    if (get().sales !== sales) scheduleSave();
  },
});
