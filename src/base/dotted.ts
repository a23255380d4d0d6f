type Fact = string | number | false | null | undefined;

/** Facts in one line: "6 × ₹2,150 · 5% GST". A narrow screen breaks it only between two of them. */
export function dotted(facts: readonly Fact[]): string {
  return facts
    .filter(Boolean)
    .map((fact) => String(fact).replaceAll(" ", "\u00a0"))
    .join("\u00a0· ");
}

/** The facts that are known, with a dot between them, in a line that may break anywhere. */
export const inOneLine = (...facts: Fact[]): string => joined(" · ", ...facts);

/** The texts that are there, with a sign between them. */
export const joined = (between: string, ...texts: Fact[]): string => texts.filter(Boolean).join(between);

/** The first names of many, each with what belongs to it, and how many more there are. */
export const firstOf = (names: readonly string[], most = 3): string =>
  names.slice(0, most).join(", ") + (names.length > most ? ` and ${names.length - most} more` : "");
