import { expect, it } from "vitest";
import { cn } from "./classNames";

it.each([
  [["btn", ["btn-quiet", null], { "is-on": true, "is-off": false }, 0, "tab-2"], "btn btn-quiet is-on tab-2"],
  [["px-2 text-sm", "p-4"], "text-sm p-4"],
  [["text-cap text-muted", "text-neg"], "text-cap text-neg"],
  [["flex-1 hidden", "lg:flex flex-col", "flex"], "flex-1 lg:flex flex-col flex"],
])("joins %j, the later of two utilities of one kind counting", (parts, joined) => {
  expect(cn(...(parts as Parameters<typeof cn>))).toBe(joined);
});
