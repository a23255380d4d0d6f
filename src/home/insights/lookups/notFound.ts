/** The answer to a name that means no record, or several. */
export function notFound(kind: "party" | "supplier" | "item", name: string, similar: string[]) {
  return similar.length > 0
    ? { found: false, note: `Several ${kind}s match "${name}". Ask which one.`, matches: similar }
    : { found: false, note: `No ${kind} named "${name}".` };
}
