/* eslint-disable jsx-a11y/prefer-tag-over-role -- the browser's own list can neither stay open nor leave the cursor in the field */
import { type ComponentProps, type ReactNode, useLayoutEffect, useMemo, useRef, useState } from "react";
import { cn } from "@/base/classNames";
import { TextField } from "./TextField";
import { useAfterPaint } from "./useAfterPaint";
import { useSuggestions } from "./useSuggestions";

interface SuggestionListProps {
  id: string;
  /** When this changes, the list begins anew, with its mark in view: mostly the typed text. */
  restartOn?: unknown;
  /** What it lists, for screen readers. */
  label: string;
  /** Lies over what follows the field, whose frame must be "relative"; otherwise it takes its own room. */
  floats?: boolean;
  /** Stands above the entries: that nothing matches. */
  note?: ReactNode;
  /** Stands below them: a short form for a new one. */
  below?: ReactNode;
  className?: string;
  children: ReactNode;
}

/** Two entries, in pixels. */
const LEAST_HEIGHT = 96;

/** Scrolls a list to its mark, and nothing around it: a letter must not move the page. */
function showMark(list: HTMLElement | null) {
  if (!list) return;
  list.style.maxHeight = "";
  list.scrollTop = 0;
  const mark = list.querySelector('[aria-selected="true"]');
  if (!mark) return;
  const { top, bottom } = list.getBoundingClientRect();
  // The dialog cuts off what is longer, and a phone's keyboard lies over it.
  const end = Math.min(innerHeight, list.closest(".dialog")?.getBoundingClientRect().bottom ?? innerHeight);
  const isHidden = Math.min(bottom, mark.getBoundingClientRect().bottom) > end;
  if (isHidden && end - top > LEAST_HEIGHT && list.matches(".pop"))
    list.style.maxHeight = `max(${LEAST_HEIGHT}px, min(23rem, 60dvh, 100dvh - ${top + innerHeight - end}px))`;
  const { top: from, bottom: to } = mark.getBoundingClientRect();
  list.scrollTop = Math.min(from - top, Math.max(0, to - Math.min(end, list.getBoundingClientRect().bottom)));
}

/** The list below a field with suggestions. It follows a picture after the typed letter, which need not wait for it. */
export function SuggestionList(props: SuggestionListProps) {
  const { id, restartOn, label, floats, note, below, className, children } = props;
  const offered = useMemo(() => ({ entries: children, comment: note, restartOn }), [children, note, restartOn]);
  const shown = useAfterPaint<typeof offered | null>(offered, null);
  const frame = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => showMark(frame.current), [shown?.restartOn]);
  // What stands below takes the cursor, and with it the very next key.
  if (!shown && !below) return null;
  return (
    <div
      ref={frame}
      className={cn("suggestions", floats && "pop", className)}
      role="presentation"
      // A list that scrolls would be a stop for Tab.
      tabIndex={-1}
      // The field keeps the cursor, and with it the list, until a press is over.
      onMouseDown={(event) => !(event.target instanceof HTMLInputElement) && event.preventDefault()}
    >
      {shown?.comment && <p className="suggestions-note">{shown.comment}</p>}
      <div id={id} role="listbox" aria-label={label}>
        {shown?.entries}
      </div>
      {below}
    </div>
  );
}

/** One entry of a `SuggestionList`. */
export function Suggestion({ className, ...rest }: ComponentProps<"button">) {
  return (
    <button
      type="button"
      role="option"
      aria-selected={false}
      className={cn("opt", className)}
      tabIndex={-1}
      {...rest}
    />
  );
}

interface SuggestFieldProps<Entry> extends Omit<ComponentProps<typeof TextField>, "children" | "label" | "action"> {
  label: string;
  /** The few that the typed text may mean. */
  entries: readonly Entry[];
  keyOf: (entry: Entry) => string;
  /** The entry that Enter takes; without it, the first. */
  startAt?: number;
  onChoose: (entry: Entry) => void;
  /** Said when there is no entry; without it, nothing shows then. */
  none?: string;
  /** Draws the content of one entry. */
  children: (entry: Entry) => ReactNode;
}

/** A `TextField` that offers what its text may mean, for as long as it has the cursor. */
export function SuggestField<Entry>({
  entries,
  keyOf,
  startAt,
  onChoose,
  none,
  children,
  className,
  ...text
}: SuggestFieldProps<Entry>) {
  const [isOffering, setIsOffering] = useState(false);
  const isOpen = isOffering && (entries.length > 0 || Boolean(none));
  const { field, list, entry } = useSuggestions({
    entries,
    isOpen,
    wraps: true,
    // A record that comes from another device while the list is open moves all others on by one place.
    restartOn: [text.value, startAt, ...entries.map(keyOf)].join("\n"),
    startAt,
    onOpen: () => setIsOffering(true),
    onClose: () => setIsOffering(false),
    onChoose(chosen) {
      setIsOffering(false);
      onChoose(chosen);
    },
  });

  return (
    <div
      className={cn("suggest", className)}
      onFocus={() => setIsOffering(true)}
      onInput={() => setIsOffering(true)}
      onClickCapture={({ target }) => target instanceof HTMLInputElement && setIsOffering(true)}
      onBlur={() => setIsOffering(false)}
    >
      <TextField {...text} {...field} />
      {isOpen && (
        <SuggestionList {...list} restartOn={text.value} label={text.label} floats note={entries.length === 0 && none}>
          {entries.map((each, place) => (
            <Suggestion key={keyOf(each)} {...entry(place)}>
              {children(each)}
            </Suggestion>
          ))}
        </SuggestionList>
      )}
    </div>
  );
}
