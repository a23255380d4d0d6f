const NO_TEXT = ["button", "checkbox", "color", "file", "image", "radio", "range", "reset", "submit"];

/** Whether keys pressed now would write into this element. */
export function isTyping(element: Element | null): boolean {
  if (element instanceof HTMLInputElement) return !NO_TEXT.includes(element.type);
  return element instanceof HTMLElement && (element.isContentEditable || element.matches("textarea, select"));
}
