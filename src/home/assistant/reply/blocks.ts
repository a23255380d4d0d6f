/** A paragraph, which has one line, or a list. */
interface Block {
  kind: "p" | "ul" | "ol";
  lines: string[];
}

const BULLET = /^\s*[-*•]\s+/;
const NUMBER = /^\s*\d+[.)]\s+/;

/** The paragraphs and lists of a reply. */
export function blocksOf(text: string): Block[] {
  const blocks: Block[] = [];
  for (const written of text.split("\n")) {
    const line = written.replace(/^#+\s*/, "").trimEnd();
    if (!line) continue;
    const kind = BULLET.test(line) ? "ul" : NUMBER.test(line) ? "ol" : "p";
    const words = line.replace(kind === "ul" ? BULLET : NUMBER, "");
    const last = blocks.at(-1);
    if (kind !== "p" && last?.kind === kind) last.lines.push(words);
    else blocks.push({ kind, lines: [words] });
  }
  return blocks;
}

/** A line in pieces, of which every second is bold. */
export const boldPieces = (line: string): string[] => line.split(/\*\*([^*]+)\*\*/);
