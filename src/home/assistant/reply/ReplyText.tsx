import { memo } from "react";
import { blocksOf, boldPieces } from "./blocks";

/** A reply as paragraphs and lists. It comes from outside, so it is only ever drawn as text. */
export function ReplyText({ text }: { text: string }) {
  return (
    // No grid: with each piece of a stream that would measure all lines again.
    <div className="space-y-2 wrap-anywhere">
      {blocksOf(text).map(({ kind: Tag, lines }, at) =>
        Tag === "p" ? (
          <Line key={at} as="p" line={lines[0]} />
        ) : (
          <Tag key={at} className={`space-y-1 ps-6 ${Tag === "ul" ? "list-disc" : "list-decimal"}`}>
            {lines.map((line, place) => (
              <Line key={place} as="li" line={line} />
            ))}
          </Tag>
        ),
      )}
    </div>
  );
}

// While a reply streams, only its last line changes.
const Line = memo(function Line({ as: Tag, line }: { as: "p" | "li"; line: string }) {
  return <Tag>{boldPieces(line).map((piece, at) => (at % 2 ? <b key={at}>{piece}</b> : piece))}</Tag>;
});
