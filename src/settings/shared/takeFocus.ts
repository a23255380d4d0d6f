/** The `ref` of "Cancel" in a question that takes the place of what had the focus: a further Enter then does no harm. */
export const takeFocus = (button: HTMLButtonElement | null) => button?.focus();
