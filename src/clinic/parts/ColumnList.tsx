import type { CSSProperties, ReactNode } from "react";
import { cn } from "@/base/classNames";
import { idOf } from "@/base/lists";
import { Card } from "@/kit/Card";
import { VirtualList } from "@/kit/VirtualList";

export interface Column<Item> {
  label: string;
  /** Its track in the table: "2fr" or "8rem". */
  width: string;
  /** On a narrow screen it has the whole line, and needs no caption. */
  whole?: boolean;
  draw: (item: Item) => ReactNode;
  /** Stands small below it. On a narrow screen a pasted letter gets eight lines. */
  sub?: (item: Item) => ReactNode;
}

interface ColumnListProps<Item> {
  label: string;
  columns: readonly Column<Item>[];
  items: readonly Item[];
}

/** A text that one line of the table may cut short. On a narrow screen it stands whole. */
export const Cut = ({ children }: { children: string | undefined }) => (
  <span className="block whitespace-normal min-[1200px]:truncate" title={children}>
    {children}
  </span>
);

const LINE =
  "grid grid-cols-2 gap-x-3 gap-y-2 px-(--card-pad) min-[1200px]:grid-cols-(--columns) min-[1200px]:items-center";

/** A table of any length that draws only the lines in view. On a narrow screen each line folds, with its captions. */
export function ColumnList<Item extends { id: string }>({ label, columns, items }: ColumnListProps<Item>) {
  const style = { "--columns": columns.map(({ width }) => `minmax(0, ${width})`).join(" ") } as CSSProperties;
  return (
    <Card pad="none" style={style}>
      <div className={cn(LINE, "cap border-b py-2 max-[1199px]:hidden")} aria-hidden>
        {columns.map((column) => (
          <span key={column.label}>{column.label}</span>
        ))}
      </div>
      <VirtualList items={items} keyOf={idOf} label={label} rowHeight={57}>
        {(item) => (
          <div className={cn(LINE, "py-2 text-sm wrap-anywhere")}>
            {columns.map((column) => (
              <div key={column.label} className={cn("min-w-0", column.whole && "max-[1199px]:col-span-2")}>
                <span className={column.whole ? "sr-only" : "cap block min-[1200px]:sr-only"}>{column.label}</span>
                {column.draw(item)}
                {column.sub && <p className="small max-[1199px]:line-clamp-8">{column.sub(item)}</p>}
              </div>
            ))}
          </div>
        )}
      </VirtualList>
    </Card>
  );
}
