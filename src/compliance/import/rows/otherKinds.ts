import { counted } from "@/base/counted";
import type { ColumnMap, ImportKind } from "../columns/fields";
import { kindCalled } from "../columns/partyKinds";
import type { ListCheck } from "./checkList";

/** Of a list of all accounts, leaves out those that it says are of another kind: the bank is no customer. */
export function withoutOtherKinds(
  check: ListCheck,
  rows: readonly (readonly string[])[],
  { partyKind }: ColumnMap,
  kind: ImportKind,
): ListCheck {
  if (partyKind === undefined) return check;
  const isOther = (cells: readonly string[]) =>
    ![kind, undefined].includes(kindCalled(cells[partyKind] ?? "") as ImportKind);
  const left = rows.filter((cells) => isOther(cells) && !check.others.has(cells));
  if (left.length === 0) return check;
  const groups = [...new Set(left.map((cells) => `"${cells[partyKind]}"`))];
  const named = groups.slice(0, 3).join(", ") + (groups.length > 3 ? ` and ${groups.length - 3} more` : "");
  return {
    ...check,
    others: new Map([
      ...check.others,
      ...left.map((cells) => [cells, `Is in "${cells[partyKind]}", skipped`] as const),
    ]),
    doubtful: new Set([...check.doubtful].filter((cells) => !isOther(cells))),
    remarks: [...check.remarks, `Left out ${counted(left.length, "row")} that the file puts under ${named}.`],
  };
}
