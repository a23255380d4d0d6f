import type { MouseEvent } from "react";

/**
 * For a button whose second press would do harm: the second half of a double click would take the first one back, or
 * meet the next record, which has moved up.
 */
export const onFirstClick = (act: () => void) => (click: MouseEvent) => {
  if (click.detail < 2) act();
};
