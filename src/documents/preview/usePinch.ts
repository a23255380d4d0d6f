import { type PointerEvent, useRef } from "react";
import { pinchedZoom } from "./paperView";

type PaneEvent = PointerEvent<HTMLElement>;

/** For a pane that scrolls: one finger or the mouse drags it, two fingers zoom. */
export function usePinch(scale: number, onZoom: (zoom: number) => void) {
  const fingers = useRef(new Map<number, { x: number; y: number }>());
  const pinch = useRef<{ spread: number; scale: number }>(undefined);
  const pan = useRef<{ left: number; top: number }>(undefined);

  const track = ({ pointerId, clientX, clientY }: PaneEvent) =>
    fingers.current.set(pointerId, { x: clientX, y: clientY });
  const spread = () => {
    const [one, other] = fingers.current.values();
    return Math.max(1, Math.hypot(one.x - other.x, one.y - other.y));
  };
  const startPan = (pane: HTMLElement) => {
    const [{ x, y }] = fingers.current.values();
    pan.current = { left: pane.scrollLeft + x, top: pane.scrollTop + y };
  };

  const onPointerDown = (event: PaneEvent) => {
    const { size } = track(event);
    if (size === 2) pinch.current = { spread: spread(), scale };
    if (size === 1) startPan(event.currentTarget);
  };
  const onPointerMove = (event: PaneEvent) => {
    if (!fingers.current.has(event.pointerId)) return;
    const { size } = track(event);
    if (size === 2 && pinch.current) onZoom(pinchedZoom(pinch.current.scale, spread() / pinch.current.spread));
    if (size === 1 && pan.current)
      event.currentTarget.scrollTo(pan.current.left - event.clientX, pan.current.top - event.clientY);
  };
  const forget = (event: PaneEvent) => {
    if (!fingers.current.delete(event.pointerId)) return;
    if (fingers.current.size < 2) pinch.current = undefined;
    // The finger that stays drags on from where it is now.
    if (fingers.current.size === 1) startPan(event.currentTarget);
  };
  // A mouse that is let go outside the pane would drag on for ever.
  return { onPointerDown, onPointerMove, onPointerUp: forget, onPointerCancel: forget, onPointerLeave: forget };
}
