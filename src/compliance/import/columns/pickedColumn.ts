import { type ColumnMap, type FieldKey, readAs } from "./fields";

/** What was read only to work out a field from the column that it had, or in its place. */
const GO_WITH: Partial<Record<FieldKey, readonly FieldKey[]>> = {
  name: ["middleName", "lastName"],
  amount: ["paid"],
  balance: ["debit", "credit"],
  debit: ["balance"],
  credit: ["balance"],
};

/** The columns after the user has picked one for a field, or none. Each column has one field, but many sell at the MRP. */
export function withPicked(map: ColumnMap, key: FieldKey, column?: number): ColumnMap {
  if (column === map[key]) return map;
  const { [key]: _, ...others } = map;
  if (column === undefined) return others;
  const kept = Object.entries(others).filter(([field]) => !GO_WITH[key]?.some((gone) => gone === field));
  const isSoldAtMrp = key === "price" && map.mrp === column;
  return { ...readAs(Object.fromEntries(kept), key, column), ...(isSoldAtMrp && { mrp: column }) };
}
