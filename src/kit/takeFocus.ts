/** As `ref`: a field, or the "Cancel" of a question, has the focus when it appears. */
export const takeFocus = (element: HTMLElement | null) => element?.focus();
