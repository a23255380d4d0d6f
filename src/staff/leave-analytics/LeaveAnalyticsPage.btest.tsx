import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { page } from "vitest/browser";
import "@/kit/tokens.css";
import "@/kit/kit.css";
import { Toaster } from "@/kit/Toaster";
import { platform, useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { LeaveAnalyticsPage } from "./LeaveAnalyticsPage";
import { TEN_DAYS } from "./sampleLeave";

const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
const names = () => [...document.querySelectorAll("tbody td:first-child")].map((cell) => cell.textContent).join(" ");
const download = () => vi.mocked(platform.files.download);

beforeEach(() => {
  vi.setSystemTime(new Date(2026, 0, 20, 9));
  vi.spyOn(platform.files, "download").mockReturnValue();
  useBiz.setState({ staff: TEN_DAYS.staff, leaveRequests: TEN_DAYS.requests, session: { kind: "owner" } });
  draw(
    <>
      <LeaveAnalyticsPage />
      <Toaster />
    </>,
  );
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it("keeps the page of the table at a new order, and returns to the first at a new filter", async () => {
  const more = Array.from({ length: 25 }, (_, at) => ({ ...TEN_DAYS.requests[4], id: `more-${at}` }));
  useBiz.setState({ leaveRequests: [...more, TEN_DAYS.requests[3]] });
  await press("Next");
  expect(names()).toBe("Asha");
  await press("Employee");
  expect(names()).toBe("Bala");
  await press("Employee");
  expect(names()).toBe("Asha");
  await page.getByLabelText("All statuses").selectOptions("Approved");
  await expect.element(page.getByText("1 / 2", { exact: true })).toBeVisible();
});

it("finds the requests of a day or a kind that is tapped in a chart, and saves just those", async () => {
  // A page that glides moves away under the next click.
  const scroll = vi.spyOn(Element.prototype, "scrollIntoView").mockReturnValue();
  const yesterday = document.querySelectorAll(".chart-bars rect:last-child")[28];
  yesterday.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true, pointerType: "touch" }));
  await expect.poll(names).toBe("Bala Asha Bala");
  expect(scroll).toHaveBeenCalledOnce();
  await press("Clear filters");
  await page.getByRole("button", { name: /^Unpaid/ }).click();
  expect(names()).toBe("Chitra");

  await press("CSV");
  await expect.element(page.getByText("Export ready.")).toBeVisible();
  const [[name, csv]] = download().mock.calls;
  expect(name).toBe("ravelkit-leave-analytics-30d-2025-12-22-to-2026-01-20.csv");
  expect(csv).toMatch(/"Remark"\n"Chitra".*$/);
});

it("says when a file cannot be saved, and then draws a Bengali name into the PDF", async () => {
  useBiz.setState({ staff: [{ ...TEN_DAYS.staff[0], name: "সুমিতা" }] });
  vi.spyOn(console, "error").mockReturnValue();
  download().mockImplementationOnce(() => {
    throw new Error("No room");
  });
  await press("Excel");
  await expect.element(page.getByText("Export failed. Try again.")).toBeVisible();
  await press("PDF");
  await expect.poll(() => download().mock.calls.length).toBe(2);
  const pdf = await (download().mock.calls[1][1] as File).text();
  expect(pdf.match(/\/SMask/g)).toHaveLength(1);
});

it("shows a member without the permission only his own leave", async () => {
  useBiz.setState({ session: { kind: "staff", staffId: "bala", name: "Bala", perms: [] } });
  await expect.poll(names).toBe("Bala Bala");
  expect(page.getByLabelText("All employees").query()).toBeNull();
});
