import { expect, it } from "vitest";
import { readMonth, shortMonth } from "./months";

const rule = { label: "Expiry" };

it.each([
  ["03/28", "2028-03"],
  ["3/28", "2028-03"],
  ["3-2028", "2028-03"],
  ["03.2028", "2028-03"],
  [" 03 / 2028 ", "2028-03"],
  ["3 28", "2028-03"],
  ["0328", "2028-03"],
  ["032028", "2028-03"],
  ["12/2026", "2026-12"],
  ["2028-03", "2028-03"],
  ["2028/3", "2028-03"],
  ["202803", "2028-03"],
  ["Mar 2028", "2028-03"],
  ["MAR-28", "2028-03"],
  ["mar28", "2028-03"],
  ["March, 2028", "2028-03"],
  ["Sept. 2028", "2028-09"],
  ["sep '28", "2028-09"],
  ["Sep’28", "2028-09"],
  ["03–28", "2028-03"],
  ["2028 March", "2028-03"],
  ["०३/२८", "2028-03"],
  ["मार्च २०२८", "2028-03"],
  ["मई 28", "2028-05"],
  ["মার্চ ২০২৮", "2028-03"],
  ["", undefined],
  ["  ", undefined],
])("reads the month %j as %s", (text, month) => {
  expect(readMonth(text, rule)).toBe(month);
});

it.each(["3", "2028", "03/", "13/2028", "00/28", "03/128", "03/1928", "31/03/2028", "Ma 2028", "Marx 2028", "soon"])(
  "says that %j is no month",
  (text) => {
    const why = `“${text}” is not a month. Type it like 03/2028.`;
    expect(readMonth(text, rule)).toEqual({ unreadable: text, label: "Expiry", why });
  },
);

it("reads every month back as the field shows it, and none beyond the last one allowed", () => {
  for (let month = 1; month <= 12; month++) {
    const written = `2028-${String(month).padStart(2, "0")}`;
    expect(readMonth(shortMonth(written), rule)).toBe(written);
  }
  expect(readMonth("4/28", { ...rule, max: "2028-03" })).toMatchObject({ why: "The month cannot be after Mar 2028." });
});
