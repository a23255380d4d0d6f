import { type DragEvent, type MouseEvent, useRef, useState } from "react";
import type { Side } from "@/navigation/navOrder";
import type { Navigation } from "@/navigation/useNavigation";

const DRAGGED = "application/x-ravelkit-nav";
/** A drop ends with a click on some entry, which must not open its page. */
const AFTER_DROP_MS = 250;

/** Drag and drop of the side menu's entries: what an entry needs for it, and how it looks meanwhile. */
export function useDrag(place: Navigation["place"]) {
  const [dragged, setDragged] = useState<string | null>(null);
  const [target, setTarget] = useState<{ href: string; side: Side } | null>(null);
  const isDragging = useRef(false);

  const sideOf = (event: DragEvent): Side => {
    const { top, height } = event.currentTarget.getBoundingClientRect();
    return event.clientY - top > height / 2 ? "after" : "before";
  };
  const end = () => {
    setDragged(null);
    setTarget(null);
    setTimeout(() => (isDragging.current = false), AFTER_DROP_MS);
  };

  const entry = (href: string) => ({
    draggable: true,
    "data-dragged": dragged === href || undefined,
    "data-drop": target?.href === href && dragged !== href ? target.side : undefined,
    onDragStart({ dataTransfer }: DragEvent) {
      isDragging.current = true;
      setDragged(href);
      dataTransfer.setData(DRAGGED, href);
      dataTransfer.setData("text/plain", href);
      dataTransfer.effectAllowed = "move";
    },
    onDragOver(event: DragEvent) {
      event.preventDefault();
      event.dataTransfer.dropEffect = "move";
      const side = sideOf(event);
      if (target?.href !== href || target.side !== side) setTarget({ href, side });
    },
    onDragLeave(event: DragEvent) {
      if (!event.currentTarget.contains(event.relatedTarget as Node | null)) setTarget(null);
    },
    onDrop(event: DragEvent) {
      event.preventDefault();
      const source = dragged ?? (event.dataTransfer.getData(DRAGGED) || event.dataTransfer.getData("text/plain"));
      end();
      if (source && source !== href) place(source, href, sideOf(event));
    },
    onDragEnd: end,
    onClick(event: MouseEvent) {
      if (isDragging.current) event.preventDefault();
    },
  });
  return { entry };
}
