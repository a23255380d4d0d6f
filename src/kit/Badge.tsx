import type { ReactNode } from "react";
import { cn } from "@/base/classNames";

interface BadgeProps {
  tone?: "gray" | "green" | "red" | "amber" | "blue" | "gold";
  children: ReactNode;
  className?: string;
}

/** A small label that states a fact. */
export function Badge({ tone = "gray", children, className }: BadgeProps) {
  return <span className={cn("badge", tone !== "gray" && `badge-${tone}`, className)}>{children}</span>;
}

/** How many there are; red when they wait for you. */
export function Count({ urgent, children }: { urgent?: boolean; children: ReactNode }) {
  return <span className={cn("count", urgent && "count-red")}>{children}</span>;
}
