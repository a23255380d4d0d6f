import type { ComponentProps } from "react";
import { cn } from "@/base/classNames";

export interface BtnProps extends ComponentProps<"button"> {
  /** One "primary" on a screen; "quiet" for actions that repeat on every row; "icon" needs an `aria-label`. */
  tone?: "primary" | "ghost" | "danger" | "green" | "quiet" | "icon";
}

/** A button. */
export function Btn({ tone = "primary", type = "button", className, ...rest }: BtnProps) {
  return <button type={type} className={cn("btn", tone !== "primary" && `btn-${tone}`, className)} {...rest} />;
}
