import type { KeyboardEvent, MouseEvent } from "react";
import { belongsToWord } from "@/kit/belongsToWord";

/** For a field in which Enter does what the main button does, also while that one is still disabled. */
export const onEnter = (act: () => unknown) => (event: KeyboardEvent) => {
  // The Enter that ends a word of an Indian script is not meant for the screen.
  if (event.key !== "Enter" || belongsToWord(event)) return;
  event.preventDefault();
  act();
};

/** As `onMouseDown` of a button: the cursor stays in its field, so that typing goes on there. */
export const keepFocus = (event: MouseEvent) => event.preventDefault();
