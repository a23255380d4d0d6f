import { ChevronLeft, ChevronRight, Maximize2, Minimize2, ZoomIn, ZoomOut } from "lucide-react";
import { Btn } from "@/kit/Btn";
import { LEAST_ZOOM, MOST_ZOOM, steppedZoom } from "./paperView";
import type { PaperView } from "./usePaperView";

const FITS = [
  { fit: "fit-page", label: "Fit Page", title: "Fit entire page in view without scrolling" },
  { fit: "fit-width", label: "Fit Width", title: "Fit page width" },
] as const;

/** Zoom, pages and the way into and out of the fullscreen view. */
export function PaperTools({ view, isFull, onToggle }: { view: PaperView; isFull: boolean; onToggle: () => void }) {
  const { zoom, scale, page, pages, setZoom, goTo } = view;
  return (
    <div className="paper-tools">
      <span>
        <Btn
          tone="quiet"
          title="Zoom out (-15%)"
          aria-label="Zoom out"
          disabled={scale <= LEAST_ZOOM}
          onClick={() => setZoom(steppedZoom(scale, -1))}
        >
          <ZoomOut />
        </Btn>
        <Btn tone="quiet" className="paper-percent" title="Reset to 100%" onClick={() => setZoom(1)}>
          {Math.round(scale * 100)}%
        </Btn>
        <Btn
          tone="quiet"
          title="Zoom in (+15%)"
          aria-label="Zoom in"
          disabled={scale >= MOST_ZOOM}
          onClick={() => setZoom(steppedZoom(scale, 1))}
        >
          <ZoomIn />
        </Btn>
      </span>
      <span>
        {FITS.map(({ fit, label, title }) => (
          <Btn key={fit} tone="quiet" title={title} aria-pressed={zoom === fit} onClick={() => setZoom(fit)}>
            {label}
          </Btn>
        ))}
      </span>
      {pages > 1 && (
        <span>
          <Btn tone="quiet" title="Previous Page" disabled={page === 1} onClick={() => goTo(page - 1)}>
            <ChevronLeft />
          </Btn>
          {page}/{pages}
          <Btn tone="quiet" title="Next Page" disabled={page === pages} onClick={() => goTo(page + 1)}>
            <ChevronRight />
          </Btn>
        </span>
      )}
      <Btn tone="quiet" title={isFull ? "Exit Fullscreen (Esc)" : "Expand Preview"} onClick={onToggle}>
        {isFull ? <Minimize2 /> : <Maximize2 />}
      </Btn>
    </div>
  );
}
