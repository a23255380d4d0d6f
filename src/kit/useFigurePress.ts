import { type ComponentProps, useRef } from "react";

/**
 * For a field whose figure is mostly typed over: the first press selects it, as Tab does. A further one places the
 * cursor, and so does one on what was just typed.
 */
export function useFigurePress() {
  // As it was last pressed or typed: what a scan has raised since is a new figure.
  const known = useRef<string>(undefined);
  const selects = useRef<boolean>(undefined);
  return {
    // What the program takes back, such as the keys of a scan, was not typed.
    onInput: ({ currentTarget, isTrusted }) => isTrusted && (known.current = currentTarget.value),
    onBlur: () => (known.current = undefined),
    onMouseDown({ currentTarget: field, button, detail }) {
      // The second press of a double one is for the same figure, which stays selected.
      if (button !== 0 || detail > 1) return;
      selects.current = field.value !== known.current;
      known.current = field.value;
      // A press into a selection would place the cursor only after the click, or by touch not at all.
      field.selectionEnd = field.selectionStart;
    },
    onClick({ currentTarget: field }) {
      // A press on the caption comes as a click alone.
      selects.current ??= field.value !== known.current;
      // What was selected by dragging stays.
      if (selects.current && field.selectionStart === field.selectionEnd) field.select();
      selects.current = undefined;
    },
  } satisfies ComponentProps<"input">;
}
