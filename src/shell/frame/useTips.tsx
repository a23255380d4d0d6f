import { useState } from "react";

/** Names the icons of the folded menu: whatever carries `data-tip` shows it beside itself while pointed at or focused. */
export function useTips(isCollapsed: boolean) {
  const [tip, setTip] = useState<{ text: string; top: number } | null>(null);
  const show = ({ target }: { target: EventTarget }) => {
    const named = (target as Element).closest<HTMLElement>("[data-tip]");
    const box = named?.getBoundingClientRect();
    setTip(box ? { text: named!.dataset.tip!, top: box.top + box.height / 2 } : null);
  };
  const hide = () => setTip(null);
  return {
    area: isCollapsed ? { onPointerOver: show, onFocus: show, onPointerLeave: hide, onBlur: hide } : {},
    shown: isCollapsed && tip && (
      <span className="rail-tip" style={{ top: tip.top }} aria-hidden="true">
        {tip.text}
      </span>
    ),
  };
}
