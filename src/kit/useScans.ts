import { type RefObject, useEffect, useEffectEvent, useRef } from "react";
import { flushSync } from "react-dom";
import { useBiz } from "@/store/useBiz";
import { createScannerKeys, PAUSE } from "./scannerKeys";
import { isOnTop } from "./useDialog";

type Field = HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement;

interface Scans {
  /** Whether an item has the code: one of the stock, unless the form names codes of its own. */
  knows: (code: string) => boolean;
  /**
   * Takes a scanned code, also one that no item has. The form stands as it did before the scan. Without it, nothing comes
   * of the codes that items have, and all others stay.
   */
  onCode?: (code: string) => void;
  /** Notes how the form stands, and gives the way back to that: a key in one field may have changed others. */
  remember?: () => () => void;
}

/** Whether the stock has an item with this code. */
export const isKnownCode = (code: string) => useBiz.books.itemByCode(code) !== undefined;

const newKeys = () =>
  createScannerKeys<{ field?: Field; text?: string; knows: Scans["knows"]; putBack: () => void; since: number }>();
/** The keys of a form that has just closed: a scan that began there may end in the one that takes its place. */
const closed: { keys?: ReturnType<typeof newKeys> } = {};

/**
 * Catches what a barcode scanner types anywhere in a form with goods, and takes it out of the field that the cursor
 * stands in; `part` is any element of the form. A field that is meant for codes says so: `data-codes="any"` keeps them
 * all, as a search does, each in place of what stood there; `data-codes="other"` keeps those that no item has, as a
 * batch number; `data-codes="typed"` those with letters that a hand typed where nothing stood.
 */
export function useScans(
  part: RefObject<HTMLElement | null>,
  { knows = isKnownCode, onCode, remember }: Partial<Scans> = {},
): void {
  const keys = useRef<ReturnType<typeof newKeys>>(undefined);

  // A function of its own, since the form is drawn anew in between.
  const take = useEffectEvent((code: string) => onCode?.(code));
  const onKey = useEffectEvent((press: KeyboardEvent) => {
    if (!part.current) return;
    const scanAt = (keys.current ??= newKeys());
    const field = asField(press.target);
    const at = press.timeStamp;
    if (!isOnTop(part.current)) {
      const scan = scanAt(press, { knows, putBack() {}, since: at }, knows);
      // A dialog without goods lies above: the Enter must not press its button, which may print or delete.
      if (scan && !field && (scan.isSure || knows(codeOf(scan, at)))) press.preventDefault();
      return;
    }
    const keeps = field?.dataset.codes;
    const [retypeField, restoreForm] = [field && asItStands(field), remember?.()];
    const putBack = () => {
      retypeField?.();
      restoreForm?.();
    };
    const scan = scanAt(press, { field, text: field?.value, knows, putBack, since: at }, knows);
    const code = scan && codeOf(scan, at);
    if (!code || !(knows(code) || (onCode && scan.isSure && keeps !== "other"))) return;
    if (keeps === "typed" && /[a-z]/i.test(code) && scan.before.text === "" && isByHand(code, scan.before.since, at))
      return;
    if (keeps === "any") {
      // What was half typed there is no part of the code, unless an item has both together. A jeweller's own line has them
      // by now, as its tag, so what was known before the scan counts.
      if (field && field.value !== code && !scan.before.knows(field.value)) flushSync(() => retype(field, code));
      return;
    }
    press.preventDefault();
    press.stopImmediatePropagation();
    flushSync(() => {
      // The first key may have opened a search, which got the others.
      if (field && field !== scan.before.field) retype(field, field.value.replace(scan.code, ""));
      scan.before.putBack();
    });
    take(code);
  });

  useEffect(() => {
    // One form alone goes on with them: in two, each key would count twice.
    [keys.current, closed.keys] = [closed.keys, undefined];
    const listening = new AbortController();
    // Before any part of the form: the Enter of a scan must neither choose a buyer nor press a button.
    window.addEventListener("keydown", (press) => onKey(press), { capture: true, signal: listening.signal });
    return () => {
      listening.abort();
      [closed.keys, keys.current] = [keys.current, undefined];
      queueMicrotask(() => (closed.keys = undefined));
    };
  }, []);
}

/** Whether a code took longer than a scanner's. */
const isByHand = (code: string, since: number, end: number) => end - since > PAUSE * code.length;

/** The code that a scan means: under Caps Lock its letters come in the other case. A hand types them as it means them. */
function codeOf({ code, before }: { code: string; before: Pick<Scans, "knows"> & { since: number } }, end: number) {
  if (isByHand(code, before.since, end)) return code;
  const otherCase = code.replace(/[a-z]/gi, (letter) => (letter < "a" ? letter.toLowerCase() : letter.toUpperCase()));
  return !before.knows(code) && before.knows(otherCase) ? otherCase : code;
}

const FIELDS = [HTMLInputElement, HTMLTextAreaElement, HTMLSelectElement];
const asField = (target: EventTarget | null) =>
  FIELDS.some((kind) => target instanceof kind) ? (target as Field) : undefined;

/** Changes a text as the keys would, so that its screen hears of it. */
function retype(field: Field, text: string) {
  const kind = FIELDS.find((each) => field instanceof each)!;
  Object.getOwnPropertyDescriptor(kind.prototype, "value")!.set!.call(field, text);
  field.dispatchEvent(new Event(field instanceof HTMLSelectElement ? "change" : "input", { bubbles: true }));
}

/** Notes the text of a field and what of it is selected. */
function asItStands(field: Field): () => void {
  const { value } = field;
  const [from, to] = field instanceof HTMLSelectElement ? [] : [field.selectionStart, field.selectionEnd];
  return () => {
    if (field.value !== value) retype(field, value);
    // A date has no selection.
    if (typeof from === "number" && !(field instanceof HTMLSelectElement)) field.setSelectionRange(from, to ?? from);
  };
}
