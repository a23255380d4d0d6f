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

type Text = string | undefined;

/**
 * A text of pieces between commas, as typed, with what somebody else has added since it was `was`, and without what he has
 * taken out. Where he did neither, it stands exactly as typed.
 */
export function mergedPieces(was: Text, typed: Text, other: Text): Text {
  const piecesOf = (text: Text) => (text ?? "").split(",").map((piece) => piece.trim());
  const [before, ours, theirs] = [was, typed, other].map(piecesOf);
  const left = ours.filter((piece) => theirs.includes(piece) || !before.includes(piece));
  const added = theirs.filter((piece) => !ours.includes(piece) && !before.includes(piece));
  if (left.length === ours.length && added.length === 0) return typed;
  return joined(", ", ...left, ...added) || undefined;
}

/** The first names of many, each with what belongs to it, and how many more there are. */
export const firstOf = (names: readonly string[], most = 3): string =>
  names.slice(0, most).join(", ") + (names.length > most ? ` and ${names.length - most} more` : "");
