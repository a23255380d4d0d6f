import "./tokens.css";
import "./kit.css";
import { afterEach, expect, it, vi } from "vitest";
import { draw } from "@/test/draw";
import { CountUp } from "./CountUp";
import { Segmented } from "./Segmented";
import { StackedBar } from "./StackedBar";

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const reduceMotion = () => vi.spyOn(window, "matchMedia").mockReturnValue({ matches: true } as MediaQueryList);

it("counts from 0, then from the value that the count before was heading for", () => {
  vi.useFakeTimers({ toFake: ["performance", "requestAnimationFrame", "cancelAnimationFrame"] });
  const place = draw(<CountUp value={80} />);
  expect(place.textContent).toBe("0");
  vi.advanceTimersByTime(450);
  expect(place.textContent).toBe("70");
  draw(<CountUp value={5} />);
  expect(place.textContent).toBe("80");
  vi.advanceTimersByTime(920);
  expect(place.textContent).toBe("5");

  reduceMotion();
  draw(<CountUp value={12_750} />);
  expect(place.textContent).toBe("12750");
});

it("draws the parts above 0, and lets them grow anew only for new figures", () => {
  const bar = (total: number, ...values: number[]) => {
    const parts = values.map((value, at) => ({ value, color: `var(--chart-${at + 1})` }));
    return [...draw(<StackedBar total={total} parts={parts} />).querySelectorAll("i")];
  };
  expect(bar(0, 0, 0)).toEqual([]);
  const halves = bar(10, 5, 0, 5);
  expect(halves.map(({ style }) => `${style.width} ${style.animationDelay}`)).toEqual(["50% 0ms", "50% 60ms"]);
  expect(bar(10, 5, 0, 5)[0]).toBe(halves[0]);
  expect(bar(10, 6, 0, 4)[0]).not.toBe(halves[0]);
});

it("slides the fill over from the tab before, and keeps the chosen tab in view", async () => {
  const options = ["Overview", "Team", "Attendance", "Payroll", "Reports"].map((value) => ({ value, label: value }));
  const choose = (value: string) => draw(<Segmented value={value} onChange={() => {}} options={options} />);
  const place = choose("Overview");
  const [first, , third, , last] = place.querySelectorAll("button");
  const sliding = () => [...place.querySelectorAll("[data-slides]")];
  expect(sliding()).toEqual([]);

  choose("Attendance");
  expect(sliding()).toEqual([third]);
  const start = new DOMMatrix(getComputedStyle(third!, "::before").transform);
  expect(start.e).toBe(first!.offsetLeft - third!.offsetLeft);
  expect(start.a).toBeCloseTo(first!.offsetWidth / third!.offsetWidth, 3);
  await expect.poll(sliding).toEqual([]);

  reduceMotion();
  choose("Reports");
  expect(sliding()).toEqual([]);
  place.style.width = "150px";
  await expect.poll(() => last!.getBoundingClientRect().right <= place.getBoundingClientRect().right).toBe(true);
});
