import { type KeyboardEvent, type PointerEvent, useId, useLayoutEffect, useRef, useState } from "react";
import { belongsToWord } from "./belongsToWord";

interface SuggestionOptions<Entry> {
  /** What the list offers, in its order. */
  entries: readonly Entry[];
  onChoose: (entry: Entry) => void;
  /** When this changes, the mark begins anew: mostly the typed text. */
  restartOn: unknown;
  /** The entry that is marked then; without it, the first. With -1 none is, until Down or Up is pressed. */
  startAt?: number;
  /** Down on the last entry leads to the first, and back; otherwise the mark stops at the ends. */
  wraps?: boolean;
  /** Leave it out for a list that shows whenever it has entries. */
  isOpen?: boolean;
  /** Down or Up was pressed while the list is closed. */
  onOpen?: () => void;
  /** Escape was pressed while it is open. Without this, the key goes on to the dialog around the field. */
  onClose?: () => void;
  /** Enter was pressed with nothing to choose, or nothing marked. Without this, the key keeps its usual effect. */
  onEnter?: () => void;
}

/**
 * The keys and roles of a field with suggestions; the cursor never leaves the field. Spread `field` on the input, `list`
 * on its `SuggestionList`, and `entry(place)` on each `Suggestion`.
 */
export function useSuggestions<Entry>(options: SuggestionOptions<Entry>) {
  const { entries, restartOn, startAt = 0, wraps, isOpen = entries.length > 0 } = options;
  const { onChoose, onOpen, onClose, onEnter } = options;
  const id = useId();
  const [mark, setMark] = useState({ at: startAt, of: restartOn });
  if (mark.of !== restartOn) setMark({ at: startAt, of: restartOn });
  const count = isOpen ? entries.length : 0;
  const marked = mark.at < count ? mark.at : 0;
  const markAt = (at: number) => at !== mark.at && setMark({ at, of: restartOn });

  // The list follows the keys; under the pointer it must stand still.
  const followsMark = useRef(false);
  useLayoutEffect(() => {
    if (followsMark.current) document.getElementById(`${id}${marked}`)?.scrollIntoView({ block: "nearest" });
    followsMark.current = false;
  }, [id, marked]);

  const move = (step: number) => {
    followsMark.current = true;
    // Up from no mark leads to where it leads from the first.
    const from = step < 0 ? Math.max(0, marked) : marked;
    markAt(wraps ? (from + step + count) % count : Math.max(0, Math.min(from + step, count - 1)));
  };
  const actOf = ({ key, ctrlKey, metaKey }: KeyboardEvent) => {
    if (key === "Escape") return isOpen ? onClose : undefined;
    if (key === "Enter" && !ctrlKey && !metaKey)
      return marked < count && marked >= 0 ? () => onChoose(entries[marked]) : onEnter;
    if (key !== "ArrowDown" && key !== "ArrowUp") return undefined;
    return count > 0 ? () => move(key === "ArrowDown" ? 1 : -1) : onOpen;
  };
  const onKeyDown = (event: KeyboardEvent) => {
    // While a Hindi word is being put together, these keys belong to the keyboard's own list.
    const act = belongsToWord(event) ? undefined : actOf(event);
    if (!act) return;
    // The dialog around the field would take the same key as its own.
    event.preventDefault();
    event.stopPropagation();
    act();
  };

  return {
    field: {
      role: "combobox",
      "aria-expanded": isOpen,
      "aria-controls": `${id}list`,
      "aria-activedescendant": count > 0 && marked >= 0 ? `${id}${marked}` : undefined,
      "aria-autocomplete": "list",
      autoComplete: "off",
      autoCorrect: "off",
      spellCheck: false,
      onKeyDown,
    } as const,
    list: { id: `${id}list`, restartOn },
    entry: (place: number) => ({
      id: `${id}${place}`,
      "aria-selected": place === marked,
      onPointerMove({ pointerType }: PointerEvent) {
        // A thumb only scrolls the list.
        if (pointerType === "touch") return;
        followsMark.current = false;
        markAt(place);
      },
      onClick: () => onChoose(entries[place]),
    }),
  };
}

export type Suggestions = ReturnType<typeof useSuggestions>;
