import { flushSync } from "react-dom";
import { expect, it, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { draw } from "@/test/draw";
import "../tokens.css";
import "../kit.css";
import { Area } from "./Area";
import { Bars } from "./Bars";
import { chartColor } from "./chartColor";
import { Donut } from "./Donut";
import { Rank } from "./Rank";

const spoken = () => document.querySelector("[aria-live]")!.textContent;
const tip = () => document.querySelector<HTMLElement>(".chart-tip");
const tap = (element: Element, clientX = 0) =>
  flushSync(() =>
    element.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true, pointerType: "touch", clientX })),
  );

const labels = ["Mon", "Tue"];
const series = [
  { name: "In", data: [1500, 0, 300], color: chartColor(0) },
  { name: "Out", data: [200, 100], color: chartColor(1) },
];
const slicesOf = (...values: number[]) =>
  values.map((value, at) => ({ label: `K${at}`, value, color: chartColor(at) }));

it("reads a trend by keyboard, round both ends, even where Tab had to scroll to it", async () => {
  const onSelect = vi.fn<() => void>();
  draw(
    <div style={{ paddingTop: 3000 }}>
      <Area labels={labels} series={series} onSelect={onSelect} />
    </div>,
  );
  const monday = "Trend, Mon: In ₹1.5K, Out ₹200";
  const last = "Trend, #3: In ₹300, Out ₹0";
  const steps = { Tab: monday, ArrowLeft: last, ArrowDown: monday, End: last, Escape: "", ArrowUp: last, Home: monday };
  for (const [key, text] of Object.entries(steps)) {
    await userEvent.keyboard(`{${key}}`);
    await new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn)));
    expect([key, spoken()]).toEqual([key, text]);
  }
  expect(tip()!.innerText).toBe("Trend\nIn ₹1.5K · Out ₹200\nMon");
  expect(onSelect).not.toHaveBeenCalled();
  scrollTo(0, 0);
  await expect.poll(tip).toBeNull();
});

it("selects the point nearest to a finger, and keeps its tooltip inside the window", () => {
  const onSelect = vi.fn<() => void>();
  const drawing = draw(<Area labels={labels} series={series} height={140} onSelect={onSelect} />).querySelector("svg")!;
  const { top, width, height } = drawing.getBoundingClientRect();

  tap(drawing, width * 0.4);
  expect(onSelect).toHaveBeenLastCalledWith({ index: 1, label: "Tue", value: 0 });
  const above = tip()!.getBoundingClientRect();
  expect(above.bottom).toBeCloseTo(Math.round(top + (height * 122) / 140 - 12));
  expect(above.left + above.width / 2).toBeCloseTo(Math.round(width / 2));

  tap(drawing, 0);
  expect(tip()!.getBoundingClientRect()).toMatchObject({ top: top + 14, left: 4 });
  tap(document.body);
  expect(tip()).toBeNull();
});

it("selects a bar at a tap, and only shows it at a click", async () => {
  const onSelect = vi.fn<() => void>();
  const place = draw(<Bars labels={labels} data={[0, 5]} format={String} onSelect={onSelect} />);
  const [monday, tuesday] = place.querySelectorAll("rect:last-child");
  await userEvent.click(tuesday);
  expect(spoken()).toBe("Value, Tue: 5");
  tap(monday);
  expect(onSelect.mock.calls).toEqual([[{ index: 0, label: "Mon", value: 0 }]]);
});

it("lists five slices, selects one from the legend, and reaches all by keyboard", async () => {
  const onSelect = vi.fn<() => void>();
  const place = draw(<Donut slices={slicesOf(60, 20, 10, 4, 3, 2, 1)} format={String} onSelect={onSelect} />);
  expect([...place.querySelectorAll("text, li")].map((each) => each.textContent).join(" ")).toBe(
    "100 total K060% K120% K210% K34% K43% +2 more",
  );
  await page.getByRole("button", { name: "K1" }).click();
  expect(onSelect.mock.calls).toEqual([[{ index: 1, label: "K1", value: 20 }]]);
  await userEvent.keyboard("{End}");
  expect(spoken()).toBe("Breakdown, K6: 1");
});

it("ranks the first six above 0", () => {
  const place = draw(<Rank rows={slicesOf(80, 0, 40, -5, 20, 10, 8, 4, 2)} />);
  expect([...place.querySelectorAll("i")].map((bar) => bar.style.width).join(" ")).toBe("100% 50% 25% 12.5% 10% 5%");
});

it.each([
  ["No data to plot yet.", () => <Area labels={[]} series={[]} />],
  ["Mon: ₹2.5K. One data point — add another to see a trend.", () => <Bars labels={labels} data={[2500]} />],
  ["Nothing to break down yet.", () => <Donut slices={[]} />],
  ["Nothing recorded in this period yet.", () => <Donut slices={slicesOf(0, 0)} />],
  ["Nothing recorded yet.", () => <Rank rows={slicesOf(0)} />],
])("says %s", (text, chart) => expect(draw(chart()).textContent).toBe(text));
