import type { ComponentProps } from "react";
import { cn } from "@/base/classNames";

export interface BtnProps extends ComponentProps<"button"> {
  /** One "primary" on a screen; "quiet" for actions that repeat on every row; "icon" needs an `aria-label`. */
  tone?: "primary" | "ghost" | "danger" | "green" | "quiet" | "icon";
  /** Its work is under way. It keeps the focus, which a disabled button would lose. */
  busy?: boolean;
}

/** A button. */
export function Btn({ tone = "primary", type = "button", busy, className, ...rest }: BtnProps) {
  return (
    <button
      type={type}
      aria-busy={busy || undefined}
      className={cn("btn", tone !== "primary" && `btn-${tone}`, className)}
      {...rest}
    />
  );
}
