/** Facts in one line: "6 × ₹2,150 · 5% GST". A narrow screen breaks it only between two of them. */
export function dotted(facts: readonly (string | number | false | undefined)[]): string {
  return facts
    .filter(Boolean)
    .map((fact) => String(fact).replaceAll(" ", "\u00a0"))
    .join("\u00a0· ");
}
