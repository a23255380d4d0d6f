/** Puts values into a text: `fill("{n} items", { n: 3 })` reads "3 items". */
export function fill(text: string, values: Readonly<Record<string, string | number>>): string {
  let filled = text;
  // A function as replacement, since "$" may stand in a name.
  for (const [name, value] of Object.entries(values)) filled = filled.replace(`{${name}}`, () => String(value));
  return filled;
}
