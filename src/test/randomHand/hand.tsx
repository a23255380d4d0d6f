import { flushSync } from "react-dom";

// Each act is drawn at once, so that a hundred of them take a second.

export const find = <T extends Element>(selector: string, around: ParentNode = document) =>
  around.querySelector<T>(selector)!;
/** The control with this caption. */
export const labelled = (label: string, around: ParentNode = document) =>
  [...around.querySelectorAll<HTMLElement>(".field, .check")]
    .find(({ textContent }) => textContent.startsWith(label))!
    .querySelector<HTMLElement>("input, select")!;
export const button = (text: string) =>
  [...document.querySelectorAll("button")].find(({ textContent }) => textContent === text)!;
export const press = (element: HTMLElement) => flushSync(() => element.click());
export function key(name: string, at = performance.now()) {
  const press = new KeyboardEvent("keydown", { key: name, bubbles: true });
  Object.defineProperty(press, "timeStamp", { value: at });
  flushSync(() => document.activeElement!.dispatchEvent(press));
}
export const leave = () => flushSync(() => (document.activeElement as HTMLElement).blur());

/** Types over what a field holds. */
export function type(field: Element, text: string) {
  const input = field as HTMLInputElement;
  flushSync(() => input.focus());
  input.setRangeText(text, 0, input.value.length, "end");
  flushSync(() => input.dispatchEvent(new Event("input", { bubbles: true })));
}
/** Types a figure key by key, also where the very same one stands already. */
export function typeFigure(field: Element, figure: number) {
  type(field, "");
  type(field, `${figure}`);
}
export function select(field: Element, value: string) {
  (field as HTMLSelectElement).value = value;
  flushSync(() => field.dispatchEvent(new Event("change", { bubbles: true })));
}
/** Reads a barcode wherever the cursor stands, as fast as a scanner however busy the machine is. */
export function scan(code: string) {
  const start = performance.now();
  for (const [place, sign] of [...code.split(""), "Enter"].entries()) key(sign, start + place);
}

export type Step<Line> = [name: string, act: (place: number, line: Line) => unknown];

interface Hand<Line> {
  roll: (sides: number) => number;
  /** What it can do. The first step begins an empty bill. */
  steps: readonly Step<Line>[];
  /** The bill as it should be. */
  lines: readonly Line[];
  /** Compares the form with it. `story` tells what was done last. */
  check: (story: string) => void;
}

/** Works a form at random, and checks it after every step. */
export async function play<Line>({ roll, steps, lines, check }: Hand<Line>) {
  const done: string[] = [];
  for (let count = 0; count < 60; count++) {
    const [name, act] = steps[lines.length === 0 ? 0 : roll(steps.length)];
    const place = lines.length && roll(lines.length);
    done.push(name);
    await act(place, lines[place]);
    check(done.slice(-6).join(", then "));
  }
}
