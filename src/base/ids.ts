/** A new record id: the kind of record, the time and a random part, as "inv_lx3k2a9q4f7zb1". */
export function uid(prefix = "id", randomLength = 6): string {
  return `${prefix}_${Date.now().toString(36)}${Math.random()
    .toString(36)
    .slice(2, 2 + randomLength)}`;
}
