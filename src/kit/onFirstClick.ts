import type { MouseEvent } from "react";

/** For a button that turns a record on and off: the second half of a double click would take the first one back. */
export const onFirstClick = (turn: () => void) => (click: MouseEvent) => {
  if (click.detail < 2) turn();
};
