import { expect, it } from "vitest";
import { capture } from "./capture";

it.each([
  ["F3", { "invoice.new": "", "sale.new": "F3" }, 'Set. Removed it from "New GST invoice".'],
  ["F9", { "order.new": "", "sale.new": "F9" }, 'Set. Removed it from "New sales order".'],
  ["F6", { "sale.new": "F6" }, "Set."],
  ["F2", { "sale.new": "F2" }, "Set."],
  ["/", { "sale.new": "/" }, "Set."],
  ["Shift+A", { "sale.new": "Shift+A" }, "Set."],
  ["Shift+Delete", { "sale.new": "" }, "Turned off."],
  ["Backspace", { "sale.new": "" }, "Turned off."],
  ["Ctrl+Escape", {}, undefined],
])("%s for a new sale, while new orders have moved to F9", (combo, changes, message) => {
  expect(capture("sale.new", combo, { "order.new": "F9" })).toEqual({ changes, message });
});

it.each([
  ["Ctrl+C", "Ctrl+C is needed for typing or by the browser. Pick another."],
  ["A", "A single letter or number would fire while typing. Add Ctrl or Alt."],
  ["7", "A single letter or number would fire while typing. Add Ctrl or Alt."],
])("refuses %s", (combo, message) => {
  expect(capture("sale.new", combo, {})).toEqual({ changes: {}, message, isRefusal: true });
});
