/** The first names of many. The notes name the others too. */
export function firstOf(names: readonly string[]): string {
  const first = names.slice(0, 3).map((name) => `“${name}”`);
  return first.join(", ") + (names.length > 3 ? ` and ${names.length - 3} more` : "");
}
