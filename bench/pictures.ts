import type { JSHandle, Page } from "playwright";

/** Begins to note, within the page, when each press came and which picture first showed each change. */
export const watchPictures = (page: Page): Promise<Pictures> => page.evaluateHandle(watch);

export type Pictures = JSHandle<ReturnType<typeof watch>>;

function watch() {
  // The first task after drawing; a timer would let other work go first, which only the next press waits for.
  const nextPicture = () =>
    new Promise<number>((done) =>
      requestAnimationFrame(
        () => void scheduler.postTask(() => done(performance.now()), { priority: "user-blocking" }),
      ),
    );
  let presses: { at: number; answered: Promise<number> }[] = [];
  const shown = new WeakMap<Node, Promise<number>>();

  const note = (event: Event) => {
    if (event instanceof KeyboardEvent && ["Control", "Alt", "Shift", "Meta"].includes(event.key)) return;
    presses.push({ at: event.timeStamp, answered: nextPicture() });
  };
  for (const press of ["keydown", "click", "change", "popstate"]) addEventListener(press, note, { capture: true });
  new MutationObserver((changes) => {
    const picture = nextPicture();
    for (const { type, target, addedNodes, removedNodes } of changes)
      for (const node of type === "characterData" ? [target] : [...addedNodes, ...removedNodes])
        shown.set(node instanceof Text ? (node.parentNode ?? node) : node, picture);
  }).observe(document.body, { subtree: true, childList: true, characterData: true });

  const firstPress = () => {
    if (presses.length === 0) throw new Error("Nothing was pressed.");
    return presses[0].at;
  };

  return {
    forget: () => void (presses = []),

    /** The longest that a press waited for the next picture. */
    async longestWait() {
      firstPress();
      return Math.max(...(await Promise.all(presses.map(async ({ at, answered }) => (await answered) - at))));
    },

    /** From the first press to the picture that showed all of an element, or showed it no more. */
    async waitFor(element: Element) {
      const nodes: Node[] = [...element.querySelectorAll("*")];
      for (let node: Node | null = element; node; node = node.parentNode) nodes.push(node);
      const last = Math.max(...(await Promise.all(nodes.map(async (node) => shown.get(node) ?? 0))));
      if (last < firstPress()) throw new Error("The press did not change that element.");
      return last - firstPress();
    },

    /** Notes the time between pictures, until it is stopped. */
    gaps() {
      const times: number[] = [];
      let frame = requestAnimationFrame(function next(now) {
        times.push(now);
        frame = requestAnimationFrame(next);
      });
      return () => {
        cancelAnimationFrame(frame);
        return times.slice(2).map((time, at) => time - times[at + 1]);
      };
    },

    /** Notes the longest time for which a press would have had to wait for its turn, until it is stopped. */
    longestTask() {
      let longest = 0;
      let last = performance.now();
      let isOver = false;
      (function next() {
        longest = Math.max(longest, performance.now() - last);
        last = performance.now();
        // Like a press, this goes before all other work that waits; a timer would wait for several tasks.
        if (!isOver) void scheduler.postTask(next, { priority: "user-blocking", delay: 5 });
      })();
      return () => ((isOver = true), longest);
    },
  };
}
