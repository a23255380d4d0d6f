import { ArrowLeft, Maximize2 } from "lucide-react";
import { type ComponentProps, type RefObject, useState } from "react";
import { createPortal } from "react-dom";
import { cn } from "@/base/classNames";
import { counted } from "@/base/counted";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { KEEP_INSIDE, useDialog } from "@/kit/useDialog";
import { PaperSheet } from "./PaperSheet";
import { PaperTools } from "./PaperTools";
import { paperName } from "./paperView";
import { type PaperView, usePaperView } from "./usePaperView";
import { usePinch } from "./usePinch";
import "./preview.css";

interface PaperPreviewProps {
  /** A complete page. */
  html: string;
  /** The paper, in millimetres. */
  paperW: number;
  paperH: number;
  title?: string;
  /** Given by a caller that decides itself when the fullscreen view is open. */
  fullscreen?: boolean;
  onToggleFullscreen?: () => void;
  /** The sheet fits into the height that the box is given here. */
  className?: string;
}

/** A printed page at true paper size, to zoom, leaf through and look at over the whole window. */
export function PaperPreview(props: PaperPreviewProps) {
  const { html, paperW, paperH, title = "Invoice Preview", fullscreen, onToggleFullscreen, className } = props;
  const [ownSwitch, setOwnSwitch] = useState(false);
  const isFull = fullscreen ?? ownSwitch;
  const { view, inlineRef, paneRef, setContentHeight, saveOffset } = usePaperView(paperW, paperH, isFull);
  const size = `${paperW} × ${paperH} mm`;
  const toggle = () => {
    if (!isFull) saveOffset();
    if (onToggleFullscreen) onToggleFullscreen();
    else setOwnSwitch(!isFull);
  };

  return (
    <div className={cn("paper-preview", className)}>
      <header>
        <PaperTools view={view} isFull={false} onToggle={toggle} />
        <Badge>
          {paperName(paperW, paperH)} • {size}
        </Badge>
      </header>
      <div className="paper-desk">
        <Scroller
          ref={inlineRef}
          view={view}
          title="Document preview workspace (double-click to expand)"
          aria-label="Invoice preview workspace"
          onDoubleClick={toggle}
        >
          <PaperSheet html={html} title={title} view={view} onHeight={setContentHeight} />
        </Scroller>
        <Btn tone="ghost" className="paper-expand" title="Expand preview to full screen" onClick={toggle}>
          <Maximize2 /> Expand
        </Btn>
      </div>
      {isFull && <Fullscreen html={html} title={title} size={size} view={view} paneRef={paneRef} onClose={toggle} />}
    </div>
  );
}

interface FullscreenProps {
  html: string;
  title: string;
  size: string;
  view: PaperView;
  paneRef: RefObject<HTMLElement | null>;
  onClose: () => void;
}

function Fullscreen({ html, title, size, view, paneRef, onClose }: FullscreenProps) {
  const dialog = useDialog(true, onClose);
  const gestures = usePinch(view.scale, view.setZoom);
  return createPortal(
    <dialog {...KEEP_INSIDE} ref={dialog} className="scrim dark" aria-modal="true" aria-label={title}>
      <div className="dialog dialog-full paper-full" tabIndex={-1}>
        <header>
          <h2>{title}</h2>
          <Badge>
            {size} ({counted(view.pages, "Page")})
          </Badge>
          <PaperTools view={view} isFull onToggle={onClose} />
          <Btn tone="ghost" title="Return to Editor (Esc)" aria-label="Return to Editor" onClick={onClose}>
            <ArrowLeft /> Return
          </Btn>
        </header>
        <Scroller {...gestures} ref={paneRef} view={view} aria-label="Fullscreen invoice preview" data-autofocus>
          <PaperSheet html={html} title={`${title} (Fullscreen)`} view={view} />
        </Scroller>
      </div>
    </dialog>,
    document.body,
  );
}

function Scroller({ view, ...rest }: ComponentProps<"section"> & { view: PaperView }) {
  const className = cn("paper-view", view.scrolls && "is-scrolling");
  // The keyboard scrolls it too.
  return <section className={className} tabIndex={0} onScroll={view.onScroll} {...rest} />;
}
