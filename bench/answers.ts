import type { Page } from "playwright";

/** The program's own store, found among the modules of the page. A text, since Vite rewrites the imports of this file. */
export const FIND_STORE = `(async () => {
  for (const file of document.querySelectorAll("script[src], link[rel=modulepreload]")) {
    const store = Object.values(await import(file.src || file.href)).find((value) => value?.getState?.().addProduct);
    if (store) return store;
  }
})()`;

declare global {
  interface Window {
    /** The times from each press to the picture that answered it. */
    answers: number[];
  }
}

/** Begins to note how long each press of a key or button waits for its picture. */
export function watchAnswers(page: Page) {
  return page.evaluate(() => {
    window.answers = [];
    const watch = (event: Event) =>
      requestAnimationFrame(() => setTimeout(() => window.answers.push(performance.now() - event.timeStamp)));
    for (const press of ["keydown", "click"]) window.addEventListener(press, watch, { capture: true });
  });
}

/** How long a press waits for the picture that answers it. */
export async function answer(page: Page, press: () => Promise<void>): Promise<number> {
  await page.evaluate(() => void (window.answers = []));
  await press();
  await page.waitForFunction(() => window.answers.length > 0);
  return page.evaluate(() => Math.max(...window.answers));
}

/** How long a press waits for the first picture without the open dialog. A form that books waits for the disk first. */
export async function untilClosed(page: Page, press: () => Promise<void>): Promise<number> {
  const watch = await page.evaluateHandle(() => ({
    time: new Promise<number>((resolve) => {
      const dialog = document.querySelector("dialog[open]")!;
      const look = (event: Event) =>
        requestAnimationFrame(() =>
          dialog.isConnected ? look(event) : setTimeout(() => resolve(performance.now() - event.timeStamp)),
        );
      for (const kind of ["keydown", "click"]) window.addEventListener(kind, look, { capture: true, once: true });
    }),
  }));
  await press();
  return watch.evaluate(({ time }) => time);
}

/** Types a text and returns the longest wait. */
export async function slowestKey(page: Page, text: string): Promise<number> {
  const times = [];
  for (const key of text) times.push(await answer(page, () => page.keyboard.press(key === " " ? "Space" : key)));
  return Math.max(...times);
}

/** Turns the wheel as a hurried hand does, and counts the pictures that did not come in time. */
export async function droppedPictures(page: Page): Promise<number> {
  await page.mouse.move(700, 500);
  // What was pressed before has had its picture: only the scrolling counts.
  await page.waitForTimeout(500);
  await page.evaluate(() => {
    window.answers = [];
    let last = performance.now();
    const next = (now: number) => {
      window.answers.push(now - last);
      last = now;
      requestAnimationFrame(next);
    };
    requestAnimationFrame(next);
  });
  for (let turn = 0; turn < 60; turn++) {
    await page.mouse.wheel(0, 400);
    await page.waitForTimeout(33);
  }
  const gaps = await page.evaluate(() => window.answers.slice(2));
  // A picture is due every 16.7 ms.
  return gaps.reduce((sum, gap) => sum + Math.max(0, Math.round(gap / 16.7) - 1), 0);
}
