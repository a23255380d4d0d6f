/** Given to new members in turn. */
export const STAFF_COLORS = ["#0E7A4F", "#B45309", "#1D4ED8", "#9D174D", "#5B21B6", "#0E7490"] as const;

/** The colour of the member at a place of the staff list. */
export function staffColor(position: number): string {
  return STAFF_COLORS[position % STAFF_COLORS.length]!;
}
