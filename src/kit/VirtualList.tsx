import { useVirtualizer, useWindowVirtualizer, type Virtualizer } from "@tanstack/react-virtual";
import {
  memo,
  type ReactNode,
  type RefObject,
  useCallback,
  useDeferredValue,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { cn } from "@/base/classNames";

interface VirtualListProps<Item> {
  items: readonly Item[];
  /** Goes by the item alone. */
  keyOf: (item: Item) => string;
  /** Draws the content of one line; lines may differ in height. */
  children: (item: Item, index: number) => ReactNode;
  /** About how high a line is, in pixels. */
  rowHeight?: number;
  /** Brings the line with this key into view, once for each new object. */
  goTo?: { key: string };
  label?: string;
  className?: string;
}

/**
 * A list of any length that draws only the lines in view. It scrolls with the page, or with the dialog or the box marked
 * `data-scrolls` that it stands in.
 */
export function VirtualList<Item>(props: VirtualListProps<Item>) {
  const [scroller, setScroller] = useState<Element | null>();
  if (scroller === undefined) {
    return (
      <ul
        ref={(place) => {
          if (place) setScroller(place.closest(".dialog, [data-scrolls]"));
        }}
        className={props.className}
      />
    );
  }
  return scroller ? <InDialog {...props} scroller={scroller} /> : <OnPage {...props} />;
}

function OnPage<Item>(props: VirtualListProps<Item>) {
  const list = useRef<HTMLUListElement>(null);
  const top = useTop(list, null);
  const options = useLineOptions(props);
  // eslint-disable-next-line react/incompatible-library -- only `Lines` reads it, and is drawn anew with it
  const lines = useWindowVirtualizer<HTMLLIElement>({ ...options, scrollMargin: top });
  return <Lines {...props} list={list} lines={lines} top={top} />;
}

function InDialog<Item>({ scroller, ...props }: VirtualListProps<Item> & { scroller: Element }) {
  const list = useRef<HTMLUListElement>(null);
  const top = useTop(list, scroller);
  const options = useLineOptions(props);
  // eslint-disable-next-line react/incompatible-library -- as above
  const lines = useVirtualizer<Element, HTMLLIElement>({
    ...options,
    scrollMargin: top,
    getScrollElement: () => scroller,
  });
  return <Lines {...props} list={list} lines={lines} top={top} />;
}

function useLineOptions<Item>({ items, keyOf, rowHeight = 56 }: VirtualListProps<Item>) {
  // With a new function, the place of every line would be worked out anew: so only for a new list.
  // eslint-disable-next-line react/exhaustive-deps
  const getItemKey = useCallback((index: number) => keyOf(items[index]!), [items]);
  // The lines beyond the edge follow once the list stands.
  const overscan = useDeferredValue(8, 0);
  // The lines beyond the edge cover a turn of the wheel, so new ones can wait until its picture is shown.
  return { count: items.length, estimateSize: () => rowHeight, getItemKey, overscan, useFlushSync: false };
}

/** How far below the start of what scrolls the list begins; looked up again when anything above it changes its height. */
function useTop(list: RefObject<HTMLElement | null>, scroller: Element | null) {
  const [top, setTop] = useState(0);
  useLayoutEffect(() => {
    const look = () => {
      const start = scroller ? scroller.getBoundingClientRect().top - scroller.scrollTop : -window.scrollY;
      if (list.current) setTop(Math.round(list.current.getBoundingClientRect().top - start));
    };
    // At once, or a whole window of lines would be drawn for a list of which little is in view.
    look();
    const resizes = new ResizeObserver(look);
    resizes.observe(scroller?.lastElementChild ?? document.body);
    return () => resizes.disconnect();
  }, [list, scroller]);
  return top;
}

interface LinesProps<Item, Scroller extends Element | Window> extends VirtualListProps<Item> {
  list: RefObject<HTMLUListElement | null>;
  lines: Virtualizer<Scroller, HTMLLIElement>;
  top: number;
}

function Lines<Item, Scroller extends Element | Window>({
  items,
  keyOf,
  goTo,
  children,
  label,
  className,
  list,
  lines,
  top,
}: LinesProps<Item, Scroller>) {
  const bringIntoView = useEffectEvent((key: string) => {
    // A line in which somebody types must not leave.
    if (list.current?.querySelector("input:focus")) return;
    lines.scrollToIndex(items.findIndex((item) => keyOf(item) === key));
  });
  useEffect(() => {
    if (goTo) bringIntoView(goTo.key);
  }, [goTo]);
  const shown = lines.getVirtualItems();
  const above = (shown[0]?.start ?? top) - top;
  const below = lines.getTotalSize() - ((shown.at(-1)?.end ?? top) - top);
  return (
    <ul
      ref={list}
      className={cn("rows rows-long", className)}
      aria-label={label}
      style={{ paddingTop: above, paddingBottom: below }}
    >
      {shown.map(({ key, index }) => (
        <li
          key={key}
          ref={lines.measureElement}
          data-index={index}
          aria-setsize={items.length}
          aria-posinset={index + 1}
        >
          <Line item={items[index]!} index={index} draw={children} />
        </li>
      ))}
    </ul>
  );
}

interface LineProps<Item> {
  item: Item;
  index: number;
  draw: VirtualListProps<Item>["children"];
}

/** Scrolling draws only the lines that come into view. */
const Line = memo(<Item,>({ item, index, draw }: LineProps<Item>) => draw(item, index)) as <Item>(
  props: LineProps<Item>,
) => ReactNode;
