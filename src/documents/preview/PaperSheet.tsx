import { PageFrame } from "./PageFrame";
import { atScale } from "./paperView";
import type { PaperView } from "./usePaperView";

interface PaperSheetProps {
  html: string;
  title: string;
  view: PaperView;
  onHeight?: (height: number) => void;
}

/** The white sheet: one page of the document, or all of it with a mark where each page ends. */
export function PaperSheet({ html, title, view, onHeight }: PaperSheetProps) {
  const { paper, contentHeight, scale, page, pages, scrolls } = view;
  const shown = (pixels: number) => Math.round(pixels * scale);
  const height = scrolls ? Math.max(120, shown(contentHeight)) : shown(paper.height);
  const frame = {
    width: paper.width,
    height: Math.max(paper.height, contentHeight),
    transform: `${atScale(scale)} translateY(${scrolls ? 0 : (1 - page) * paper.height}px)`,
  };
  const breaks = Array.from({ length: scrolls ? pages - 1 : 0 }, (_, at) => at + 1);

  return (
    <div className="paper-sheet" style={{ width: shown(paper.width), height }}>
      <PageFrame html={html} title={title} style={frame} onHeight={onHeight} />
      {breaks.map((before) => (
        <div key={before} className="paper-break" style={{ top: shown(before * paper.height) }}>
          <span>
            Page {before} / Page {before + 1} Break
          </span>
        </div>
      ))}
    </div>
  );
}
