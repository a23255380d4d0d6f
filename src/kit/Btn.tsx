import { type ComponentProps, type MouseEvent, useRef } from "react";
import { cn } from "@/base/classNames";

export interface BtnProps extends ComponentProps<"button"> {
  /** One "primary" on a screen; "quiet" for actions that repeat on every row; "icon" needs an `aria-label`. */
  tone?: "primary" | "ghost" | "danger" | "green" | "quiet" | "icon";
  /** Its work is under way. It keeps the focus, which a disabled button would lose. */
  busy?: boolean;
}

/** No double click is slower, in milliseconds. */
const DOUBLE_CLICK = 1000;

/** A button. */
export function Btn({ tone = "primary", type = "button", busy, className, onClick, ...rest }: BtnProps) {
  const pressedAt = useRef(-Infinity);
  // The buttons of a row often ask nothing. When the first half of a double click takes a row or a dialog away, the
  // second half meets one of them that nobody meant.
  const press = (click: MouseEvent<HTMLButtonElement>) => {
    const beganElsewhere = click.detail > 1 && click.timeStamp - pressedAt.current > DOUBLE_CLICK;
    if (beganElsewhere && (tone === "quiet" || tone === "icon")) return;
    pressedAt.current = click.timeStamp;
    onClick?.(click);
  };
  return (
    <button
      type={type}
      onClick={press}
      aria-busy={busy || undefined}
      className={cn("btn", tone !== "primary" && `btn-${tone}`, className)}
      {...rest}
    />
  );
}
