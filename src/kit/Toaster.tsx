import { Check } from "lucide-react";
import { useEffect, useState } from "react";
import { createPortal } from "react-dom";
import { cn } from "@/base/classNames";
import { useTopLayer } from "./useDialog";

interface Toast {
  id: number;
  text: string;
  tone: "ok" | "err";
}

const SHOWN_MS = 3200;
const AT_MOST = 3;

/** The mounted `Toaster`, if there is one; the window has one screen. */
const host = { lastId: 0, show: null as ((toast: Toast) => void) | null };

/** Shows a short message near the bottom of the screen. */
export function toast(text: string, tone: Toast["tone"] = "ok") {
  host.show?.({ id: ++host.lastId, text, tone });
}

/** Shows the messages of `toast`; the frame has one. */
export function Toaster() {
  const [toasts, setToasts] = useState<readonly Toast[]>([]);
  const topLayer = useTopLayer();

  useEffect(() => {
    const timers = new Set<ReturnType<typeof setTimeout>>();
    host.show = (arrived) => {
      setToasts((shown) => [...shown.slice(1 - AT_MOST), arrived]);
      const timer = setTimeout(() => {
        timers.delete(timer);
        setToasts((shown) => shown.filter((one) => one !== arrived));
      }, SHOWN_MS);
      timers.add(timer);
    };
    return () => {
      host.show = null;
      timers.forEach(clearTimeout);
      // Behind the lock screen they would wait for whoever unlocks.
      setToasts([]);
    };
  }, []);

  if (toasts.length === 0) return null;
  return createPortal(
    <div className="toaster">
      {toasts.map(({ id, text, tone }) => (
        <output key={id} className={cn("toast", tone === "err" && "toast-err")}>
          {tone === "ok" && <Check />}
          {text}
        </output>
      ))}
    </div>,
    topLayer,
  );
}
