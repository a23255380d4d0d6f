import type { ComponentProps, ElementType, ReactNode } from "react";
import { cn } from "@/base/classNames";

type CardProps<Tag extends ElementType> = {
  /** The element to draw as: "section", "ul", "form" … */
  as?: Tag;
  pad?: "none" | "sm" | "md" | "lg";
  radius?: "card" | "lg";
} & Omit<ComponentProps<Tag>, "as" | "pad" | "radius">;

/** A sheet of paper that carries content. */
export function Card<Tag extends ElementType = "div">({
  as,
  pad = "md",
  radius = "card",
  className,
  ...rest
}: CardProps<Tag>) {
  const Tag: ElementType = as ?? "div";
  return (
    <Tag className={cn("card", pad !== "md" && `pad-${pad}`, radius === "lg" && "card-round", className)} {...rest} />
  );
}

/** The small heading of a part of a page, with an optional action at its right end. */
export function SectionHead({ title, sub, action }: { title: ReactNode; sub?: ReactNode; action?: ReactNode }) {
  return (
    <div className="head">
      <div className="min-w-0">
        <h2 className="cap">{title}</h2>
        {sub && <p className="small">{sub}</p>}
      </div>
      {action}
    </div>
  );
}
