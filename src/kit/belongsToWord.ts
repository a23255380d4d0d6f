import type { KeyboardEvent } from "react";

/**
 * Whether a key belongs to the word that is being put together, as the Enter that ends a Hindi one. `isComposing` does not
 * tell: an Android keyboard keeps every word open, and its Enter is meant for the screen; and Safari sends the one that
 * ends a word only after it.
 */
export const belongsToWord = ({ keyCode }: KeyboardEvent): boolean => keyCode === 229;
