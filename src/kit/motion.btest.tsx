import { afterEach, expect, it, vi } from "vitest";
import { draw, erase } from "@/test/draw";
import { enterPage } from "./enterPage";
import { Modal } from "./Modal";
import { play } from "./motion";

afterEach(() => {
  erase();
  document.body.replaceChildren();
  vi.restoreAllMocks();
});

const PARTS = { head: "h1", blocks: "section", rows: "li" };

function aPage(content: string) {
  const page = document.body.appendChild(document.createElement("main"));
  page.innerHTML = content;
  return page;
}

/** When each moving element starts, in milliseconds. */
const starts = (page: HTMLElement) =>
  [...page.querySelectorAll("*")].flatMap((element) => {
    const moving = element
      .getAnimations()
      .find((one) => "transform" in (one.effect as KeyframeEffect).getKeyframes()[0]!);
    return moving ? [Math.round(Number(moving.effect!.getTiming().delay))] : [];
  });

it.each([
  ["a heading and three blocks", "<h1>Stock</h1>" + "<section>1</section>".repeat(3), [0, 80, 180, 280]],
  [
    "30 rows, within 1.1 s",
    `<ul>${"<li style='height:9px'></li>".repeat(30)}</ul>`,
    Array.from({ length: 30 }, (_, at) => Math.round((at * 1100) / 30)),
  ],
  ["a block around a heading", "<section><h1>Stock</h1></section><section>1</section>", [0, 80]],
  [
    "what has no height or lies below the window",
    "<h1>Stock</h1><section></section><section style='margin-top:9999px'>1</section>",
    [0],
  ],
])("lets a page come in one after the other: %s", (_, content, expected) => {
  const page = aPage(content);
  enterPage(page, PARTS, false);
  expect(starts(page)).toEqual(expected);
});

it("leaves nothing behind on the elements, also when it is ended early", async () => {
  const page = aPage("<h1>Stock</h1><section>1</section>");
  const entrance = enterPage(page, PARTS, false)!;
  entrance.complete();
  await entrance.finished;
  expect([...page.children].map((element) => element.getAttribute("style") || null)).toEqual([null, null]);
});

it("does not move a page on behind a dialog", () => {
  const page = aPage("<h1>Stock</h1><section>1</section>");
  const before = enterPage(page, PARTS, false)!;
  draw(
    <Modal open onClose={() => {}} title="Bill">
      {null}
    </Modal>,
  );
  expect(before.state).toBe("finished");
  expect(enterPage(page, PARTS, false)!.state).toBe("finished");
});

it("only fades, and briefly, for who wants less motion", () => {
  const page = aPage("<h1>Stock</h1><section>1</section>");
  expect(enterPage(page, PARTS, true)!.iterationDuration).toBe(0.15);
  expect(starts(page)).toEqual([]);

  vi.spyOn(window, "matchMedia").mockReturnValue({ matches: true } as MediaQueryList);
  play(page, { opacity: [0, 0.5] });
  expect(getComputedStyle(page).opacity).toBe("0.5");
});
