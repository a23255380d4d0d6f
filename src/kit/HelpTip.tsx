import { Info } from "lucide-react";
import { type KeyboardEvent, type ReactNode, type UIEvent, useEffect, useId, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { useBiz } from "@/store/useBiz";
import { useTopLayer } from "./useDialog";

const HALF_WIDTH = 104;
const EDGE = 12;
const GAP = 8;

/** A small info button that explains a caption. `hi` is the Hindi text. */
export function HelpTip({ text, hi }: { text: string; hi?: string }) {
  const lang = useBiz((state) => state.lang);
  return (
    <Tip className="tipbtn" aria-label="What is this?" text={lang === "hi" && hi ? hi : text}>
      <Info />
    </Tip>
  );
}

interface TipProps {
  text: string;
  className: string;
  "aria-label"?: string;
  children: ReactNode;
}

/** Something small that explains itself under the mouse, at a tap or at a key. A `title` would stay unseen on a phone. */
export function Tip({ text, children, ...rest }: TipProps) {
  const topLayer = useTopLayer();
  const button = useRef<HTMLSpanElement>(null);
  const [place, setPlace] = useState<{ top: number; left: number } | null>(null);
  const id = useId();
  const isOpen = place !== null;

  useEffect(() => {
    if (!isOpen) return;
    const listening = new AbortController();
    const close = () => setPlace(null);
    const options = { capture: true, signal: listening.signal };
    window.addEventListener("scroll", close, options);
    window.addEventListener("resize", close, options);
    document.addEventListener("mousedown", close, options);
    return () => listening.abort();
  }, [isOpen]);

  const open = () => {
    const { left, width, bottom } = button.current!.getBoundingClientRect();
    const nearest = HALF_WIDTH + EDGE;
    const centre = Math.max(nearest, Math.min(left + width / 2, window.innerWidth - nearest));
    setPlace({ top: bottom + GAP, left: centre });
  };
  const press = (event: UIEvent) => {
    // Inside a caption, a press would otherwise go on to the field.
    event.preventDefault();
    event.stopPropagation();
    // The mouse opened the tip by coming in, so its click must not close it. A key counts no clicks.
    const isKey = event.detail === 0;
    if (isOpen && isKey) setPlace(null);
    else open();
  };

  return (
    <>
      {/* A real button would be the control that a caption around it names, in place of the field. */}
      <span
        ref={button}
        // eslint-disable-next-line jsx-a11y/prefer-tag-over-role
        role="button"
        tabIndex={0}
        aria-describedby={isOpen ? id : undefined}
        onPointerEnter={open}
        onPointerLeave={() => setPlace(null)}
        onBlur={() => setPlace(null)}
        onClick={press}
        onKeyDown={(event: KeyboardEvent) => (event.key === "Enter" || event.key === " ") && press(event)}
        {...rest}
      >
        {children}
      </span>
      {place &&
        createPortal(
          <div id={id} role="tooltip" className="tip" style={place}>
            {text}
          </div>,
          topLayer,
        )}
    </>
  );
}
