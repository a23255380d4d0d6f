/* eslint-disable jsx-a11y/prefer-tag-over-role -- the browser's own list can neither stay open nor leave the cursor in the field */
import { type ComponentProps, type ReactNode, useMemo, useState } from "react";
import { cn } from "@/base/classNames";
import { TextField } from "./TextField";
import { useAfterPaint } from "./useAfterPaint";
import { useSuggestions } from "./useSuggestions";

interface SuggestionListProps {
  id: string;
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

/** A key may have moved the mark before the list was there. */
const showMark = (list: HTMLElement | null) =>
  list?.querySelector('[aria-selected="true"]:not(:first-child)')?.scrollIntoView({ block: "nearest" });

/** The list below a field with suggestions. It follows a picture after the typed letter, which need not wait for it. */
export function SuggestionList({ id, label, floats, note, below, className, children }: SuggestionListProps) {
  const offered = useMemo(() => ({ entries: children, comment: note }), [children, note]);
  const shown = useAfterPaint<typeof offered | null>(offered, null);
  // What stands below takes the cursor, and with it the very next key.
  if (!shown && !below) return null;
  return (
    <div
      ref={showMark}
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
        <SuggestionList {...list} label={text.label} floats note={entries.length === 0 && none}>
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
