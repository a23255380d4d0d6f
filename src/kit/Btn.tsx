import { RefreshCw } from "lucide-react";
import { type ComponentProps, type MouseEvent, type ReactNode, useRef } from "react";
import { cn } from "@/base/classNames";

export interface BtnProps extends ComponentProps<"button"> {
  /** One "primary" on a screen; "quiet" for actions that repeat on every row; "icon" needs an `aria-label`. */
  tone?: "primary" | "ghost" | "danger" | "green" | "quiet" | "icon";
  /** Its work is under way. It keeps the focus, which a disabled button would lose. */
  busy?: boolean;
  /** An icon before the text that turns into a spinner while the button is busy, for work that takes a while. */
  icon?: ReactNode;
}

/** No double click is slower, in milliseconds. */
const DOUBLE_CLICK = 1000;

/** A button. */
export function Btn({
  tone = "primary",
  type = "button",
  busy,
  icon,
  className,
  onClick,
  children,
  ...rest
}: BtnProps) {
  const pressedAt = useRef(-Infinity);
  // The buttons of a row often ask nothing. When the first half of a double click takes a row away, the second half meets
  // one of them that nobody meant.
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
    >
      {icon && (busy ? <RefreshCw className="spin" /> : icon)}
      {children}
    </button>
  );
}
