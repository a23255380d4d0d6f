import { type KeyboardEvent, type PointerEvent, type ReactNode, useEffect, useRef, useState } from "react";
import { platform } from "@/store/useBiz";
import { draggedWidth, firstWidth, NARROWEST, PANEL_WIDTH_KEY, WIDEST } from "./panelWidth";

const KEY_STEP = 20;

/** The controls beside the preview, with a handle between them that shares out the room. */
export function Panes({ controls, preview }: { controls: ReactNode; preview: ReactNode }) {
  const [width, setWidth] = useState(() => firstWidth(platform.storage.get(PANEL_WIDTH_KEY), innerWidth));
  const grip = useRef(0);

  useEffect(() => {
    const follow = () => {
      if (!platform.storage.get(PANEL_WIDTH_KEY)) setWidth(firstWidth(null, innerWidth));
    };
    window.addEventListener("resize", follow);
    return () => window.removeEventListener("resize", follow);
  }, []);

  function resize(wanted: number) {
    const next = draggedWidth(wanted, innerWidth);
    setWidth(next);
    platform.storage.set(PANEL_WIDTH_KEY, String(next));
  }
  function take(event: PointerEvent) {
    grip.current = event.clientX - width;
    event.currentTarget.setPointerCapture(event.pointerId);
  }
  function drag(event: PointerEvent) {
    if (event.currentTarget.hasPointerCapture(event.pointerId)) resize(event.clientX - grip.current);
  }
  function nudge({ key }: KeyboardEvent) {
    if (key === "ArrowLeft") resize(width - KEY_STEP);
    if (key === "ArrowRight") resize(width + KEY_STEP);
  }

  return (
    <div className="designer-panes">
      <div style={{ width }}>{controls}</div>
      <div
        className="designer-handle"
        // No element of the browser is a border that can be dragged.
        // eslint-disable-next-line jsx-a11y/prefer-tag-over-role
        role="slider"
        aria-label="Width of the panel"
        tabIndex={0}
        title="Drag to resize customization panel"
        aria-valuemin={NARROWEST}
        aria-valuemax={WIDEST}
        aria-valuenow={width}
        onPointerDown={take}
        onPointerMove={drag}
        onKeyDown={nudge}
      />
      {preview}
    </div>
  );
}
