/** The text fields of a step that can be filled in, as they stand on the screen. */
export function textFields(step: HTMLElement): HTMLInputElement[] {
  return [...step.querySelectorAll<HTMLInputElement>("input.input:not(:disabled)")];
}
