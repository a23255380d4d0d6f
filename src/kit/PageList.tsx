import { type FocusEvent, type ReactNode, useState } from "react";
import { VirtualList } from "./VirtualList";

/** The line above a list: a `Segmented`, a `SearchInput`, buttons. On a phone the tabs get a line of their own. */
export function ListTools({ children }: { children: ReactNode }) {
  return (
    <div className="tools" onFocus={makeRoomForKeyboard}>
      {children}
    </div>
  );
}

/** On a phone the search field goes to the top, so that what it finds stands above the keyboard. */
function makeRoomForKeyboard({ target }: FocusEvent) {
  if (target instanceof HTMLInputElement && matchMedia("(max-width: 639px)").matches)
    target.closest(".search")?.scrollIntoView({ block: "start" });
}

interface PageListProps<Item> {
  items: readonly Item[];
  keyOf: (item: Item) => string;
  /** What the list shows, for screen readers. */
  label: string;
  /** Stands in place of a list without lines: an `Empty`. */
  empty?: ReactNode;
  /** About how high a line is, in pixels: on a phone, and on a wide screen. */
  rowHeights?: readonly [narrow: number, wide: number];
  children: (item: Item, index: number) => ReactNode;
}

/** The list of a page, of any length, on one ruled sheet. */
export function PageList<Item>({ empty, rowHeights = [57, 57], ...list }: PageListProps<Item>) {
  const [rowHeight] = useState(() => rowHeights[matchMedia("(min-width: 1024px)").matches ? 1 : 0]);
  return (
    <div className="page-list">
      {list.items.length === 0 ? empty : <VirtualList {...list} rowHeight={rowHeight} className="card pad-none" />}
    </div>
  );
}
