import type { KeyboardEvent } from "react";

/** For a field in which Enter does what the main button does, also while that one is still disabled. */
export const onEnter = (act: () => unknown) => (event: KeyboardEvent) => {
  // The Enter that ends a word of an Indian script is not meant for the screen.
  if (event.key !== "Enter" || event.nativeEvent.isComposing) return;
  event.preventDefault();
  act();
};

/** As `ref`: the field has the cursor when it appears. */
export const takeFocus = (field: HTMLElement | null) => field?.focus();
