import {
  type RefObject,
  startTransition,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { flushSync } from "react-dom";
import { indexById } from "@/base/lists";
import { toast } from "@/kit/Toaster";
import { useScans } from "@/kit/useScans";
import { useSteady } from "@/kit/useSteady";
import type { InvoiceItem } from "@/store/records/sales";
import type { LineItemsEditorProps } from "../LineItemsEditor";
import type { LineActions, LineContext } from "./lineEditor";
import {
  appended,
  blankInvoiceLine,
  finishLines,
  linked,
  linkedByName,
  named,
  onEmptyLine,
  scanned,
} from "./lineEdits";

/** The pause after which a line that the cursor has come to shows its details, in milliseconds. */
const PAUSE = 150;

const CLOSED = { open: null, scanner: null, catalogue: null, catalogueText: "" };

/** What is open in the editor: at most one line's details, one camera and one catalogue. */
interface View {
  open: number | null;
  scanner: number | null;
  catalogue: number | null;
  catalogueText: string;
}

/** The workings of the line editor: what is open, where the cursor goes, and how a list changes. */
export function useLineEditor(props: LineItemsEditorProps) {
  const { items, products, taxType, rateOf, godown } = props;
  const { canScan = true, isJewellery = false, noGst = false, tier = "retail", discPct = 0 } = props;
  const [view, setView] = useState<View>(CLOSED);
  const list = useRef<HTMLOListElement>(null);

  const byId = useMemo(() => indexById(products), [products]);
  const context = useMemo<LineContext>(
    () => ({ products, byId, taxType, rateOf, godown, canScan, isJewellery, noGst, tier, discPct }),
    [products, byId, taxType, rateOf, godown, canScan, isJewellery, noGst, tier, discPct],
  );

  // Typing over a name ends the link, but the line keeps what that item supplied until another one is linked.
  const formerItems = useRef<(string | undefined)[]>([]);
  const formerItem = (index: number) => context.byId.get(items[index].productId ?? formerItems.current[index]);

  const give = (lines: readonly InvoiceItem[]) => props.onChange(finishLines(lines, context));
  const show = (next: Partial<View>) => setView((current) => ({ ...current, ...next }));
  const holdStill = useHeldLine(list);
  const following = useRef<ReturnType<typeof setTimeout>>(undefined);

  const addLine = () => {
    const { lines, added } = appended(items, blankInvoiceLine(context));
    give(lines);
    show({ open: added });
    return added;
  };

  const goTo: LineActions["goTo"] = (index, field) => {
    clearTimeout(following.current);
    // Only another line's details, closing above it, can move it.
    if (view.open !== index) holdStill(index);
    const find = () => list.current?.querySelector<HTMLInputElement>(`[data-line="${index}"] [data-field="${field}"]`);
    // Within a line the cursor moves first: a browser is slow to fill the field that has it.
    const isHere = document.activeElement?.closest("[data-line]")?.getAttribute("data-line") === `${index}`;
    if (isHere) find()?.focus();
    // Drawn at once: a quick typist's next key must find the cursor in the new field.
    flushSync(() => show({ open: index }));
    const input = find();
    input?.focus();
    input?.select();
  };

  const open = (index: number, on = true) => {
    clearTimeout(following.current);
    const openIt = () =>
      setView((current) => ({
        ...current,
        open: on ? index : null,
        catalogue: current.catalogue === index ? index : null,
      }));
    if (view.open === null) return startTransition(openIt);
    holdStill(index);
    openIt();
  };

  // After a pause or a `flushSync`, only these know the present lines: the functions above are those of one drawing.
  const actions: LineActions = useSteady({
    goTo,
    change: (index, edit) => give(items.with(index, edit(items[index]))),
    rename(index, name) {
      if (items[index].productId) formerItems.current[index] = items[index].productId;
      give(items.with(index, named(items[index], name, formerItem(index))));
    },
    settleName(index) {
      const line = items[index];
      const settled = line && linkedByName(line, formerItem(index), context);
      if (settled !== line) give(items.with(index, settled));
    },
    link(index, product) {
      give(items.with(index, linked(items[index], product, context)));
      show({ catalogue: null, catalogueText: "" });
      goTo(index, "qty");
    },
    remove(index) {
      if (isLastLine(items)) return;
      give(items.toSpliced(index, 1));
      formerItems.current.splice(index, 1);
      const follow = (place: number | null) =>
        place === null || place === index ? null : place > index ? place - 1 : place;
      setView(({ open, scanner, catalogue, catalogueText }) => ({
        open: follow(open),
        scanner: follow(scanner),
        catalogue: follow(catalogue),
        catalogueText,
      }));
    },
    open,
    come(index) {
      if (view.open === index) return;
      if (view.open !== null) return open(index);
      // With nothing to close above it, the details need not be there before the first letter has had its answer.
      clearTimeout(following.current);
      following.current = setTimeout(() => actions.open(index), PAUSE);
    },
    toggleScanner: (index) => setView((current) => ({ ...current, scanner: current.scanner === index ? null : index })),
    toggleCatalogue: (index) =>
      setView((current) => ({ ...current, catalogue: current.catalogue === index ? null : index })),
    searchCatalogue: (catalogueText) => show({ catalogueText }),
    scanned(code) {
      const result = scanned(items, code, context);
      if (result) give(result.lines);
      show({ scanner: null, ...(result?.added !== undefined && { open: result.added }) });
    },
    goToNext(index) {
      const next = items[index + 1];
      goTo(next && !next.scheme ? index + 1 : addLine(), "name");
    },
  });

  const takeCode = (code: string) => {
    const result = scanned(items, code, context);
    if (!result) return toast(`No item has the code ${code}.`, "err");
    const lines = onEmptyLine(result);
    flushSync(() => give(lines));
    actions.goTo(
      lines.findIndex((line, at) => line !== items[at]),
      "qty",
    );
  };
  const takeFirst = useEffectEvent(() => props.firstCode && takeCode(props.firstCode));
  useEffect(() => {
    // Once the dialog around it has put the cursor into its first field.
    const soon = setTimeout(takeFirst);
    return () => clearTimeout(soon);
  }, []);
  useScans(list, {
    knows: (code) => scanned(items, code, context) !== undefined,
    remember: props.remember ?? (() => () => props.onChange([...items])),
    onCode: takeCode,
  });

  return { list, context, actions, view, addNext: () => goTo(addLine(), "name") };
}

/** A document keeps its last line; free goods of schemes are none, since they go with it. */
export const isLastLine = (items: readonly InvoiceItem[]) => items.filter((line) => !line.scheme).length === 1;

/**
 * Keeps a line where it stands on the screen while the details of another one close above it: else it would jump away
 * from the finger that has just touched it.
 */
function useHeldLine(list: RefObject<HTMLOListElement | null>) {
  const held = useRef<{ line: Element; top: number } | null>(null);
  useLayoutEffect(() => {
    const { line, top } = held.current ?? {};
    held.current = null;
    if (!line || top === undefined) return;
    const moved = line.getBoundingClientRect().top - top;
    let scroller = line.parentElement;
    while (scroller && scroller.scrollHeight <= scroller.clientHeight) scroller = scroller.parentElement;
    scroller?.scrollBy({ top: moved, behavior: "instant" });
  });

  return (index: number) => {
    const line = list.current?.querySelector(`[data-line="${index}"]`);
    held.current = line ? { line, top: line.getBoundingClientRect().top } : null;
  };
}
