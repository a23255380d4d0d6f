/**
 * Takes a held Enter for one press, wherever the focus goes meanwhile: it would press a button again and again, save a
 * form twice or run through a set-up. Only a text of several lines gets a new one each time.
 */
export function pressEnterOnce(): void {
  const onKey = (press: KeyboardEvent) => {
    if (press.key !== "Enter" || !press.repeat || press.target instanceof HTMLTextAreaElement) return;
    press.preventDefault();
    press.stopImmediatePropagation();
  };
  window.addEventListener("keydown", onKey, { capture: true });
}
