import type { ComponentProps, ElementType, ReactNode } from "react";
import { cn } from "@/base/classNames";

type RowProps<Tag extends ElementType> = {
  /** `Link` for a row that opens a page, "button" for one that acts; a plain row does neither. */
  as?: Tag;
  /** Stands before the text: an `Avatar`, an icon. */
  start?: ReactNode;
  title: ReactNode;
  sub?: ReactNode;
  /** Stands at the right end: an amount, a `Badge`. */
  end?: ReactNode;
} & Omit<ComponentProps<Tag>, "as" | "start" | "title" | "end" | "children">;

/** One thing in a list: `<Card as="ul" pad="none" className="rows"><li><Row …/></li></Card>`. */
export function Row<Tag extends ElementType = "div">({
  as,
  start,
  title,
  sub,
  end,
  className,
  ...rest
}: RowProps<Tag>) {
  const Tag: ElementType = as ?? "div";
  return (
    <Tag className={cn("row", className)} {...(as === "button" && { type: "button" })} {...rest}>
      {start}
      <span className="grow">
        {/* On a phone a name takes a second line rather than lose its end. */}
        <b className="line-clamp-2 wrap-anywhere sm:line-clamp-1">{title}</b>
        {sub && <span className="small cut block">{sub}</span>}
      </span>
      {end && <span className="end">{end}</span>}
    </Tag>
  );
}
