import { House } from "lucide-react";
import { expect, it } from "vitest";
import { buildBottomBar, moveHref, normalizeNavOrder } from "./navOrder";

const items = (hrefs: string) => hrefs.split(" ").map((href) => ({ href, label: href, icon: House }));

it.each([
  [[], "/ /a /b"],
  [["/b", "/gone", 7, "/b", "/"], "/ /b /a"],
  [["/b", "/a"], "/ /b /a"],
])("reads the stored order %j as %s", (saved, order) => {
  expect(normalizeNavOrder(saved, ["/", "/a", "/b"]).join(" ")).toBe(order);
});

it.each([
  ["/a", "/c", "before", "/ /b /a /c"],
  ["/a", "/c", "after", "/ /b /c /a"],
  ["/c", "/a", "before", "/ /c /a /b"],
  ["/a", "/a", "after", "/ /a /b /c"],
  ["/a", "/gone", "after", "/ /a /b /c"],
  ["", "/a", "before", "/ /a /b /c"],
] as const)("moves %s next to %s (%s): %s", (source, target, side, order) => {
  expect(moveHref(["/", "/a", "/b", "/c"], source, target, side).join(" ")).toBe(order);
});

it.each([
  ["without pins, what comes first", "/ /a /b /c /d /e", "", "/ /a /b /c /d"],
  ["home moves to the front", "/a / /b", "", "/ /a /b"],
  ["More keeps the last place", "/ /a /b /c /d /more", "", "/ /a /b /c /more"],
  ["pins first, hidden ones too, then what fits", "/ /a /b /c /more", "/hidden /b", "/ /hidden /b /a /more"],
  ["four pins fill the bar", "/ /a /b /c /d /more", "/d /c /b /a", "/ /d /c /b /a"],
  ["with home among the four there is room for More", "/ /a /b /c /d /more", "/d / /c /b", "/ /d /c /b /more"],
])("fills the bottom bar: %s", (_, visible, pins, bar) => {
  const all = items("/ /a /b /c /d /e /hidden");
  const shown = buildBottomBar(items(visible), pins.split(" ").filter(Boolean), all);
  expect(shown.map(({ href }) => href).join(" ")).toBe(bar);
});
