import { ChevronDown } from "lucide-react";
import type { ComponentProps } from "react";
import { cn } from "@/base/classNames";

/** Fields that are seldom needed, folded away under one line. */
export function Fold({ title, className, children, ...rest }: ComponentProps<"details"> & { title: string }) {
  return (
    <details className={cn("fold", className)} {...rest}>
      <summary>
        {title}
        <ChevronDown className="i-s" />
      </summary>
      {children}
    </details>
  );
}
