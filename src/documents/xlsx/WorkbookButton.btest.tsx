import { strFromU8, unzipSync } from "fflate";
import type { ComponentProps } from "react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { page } from "vitest/browser";
import { Toaster } from "@/kit/Toaster";
import { EMPTY_STATE } from "@/store/records/document";
import { profitReport } from "@/store/sales/profitReport";
import { platform } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { reportInput } from "./reportInput";
import { WorkbookButton } from "./WorkbookButton";

type Write = ComponentProps<typeof WorkbookButton>["write"];

const button = page.getByRole("button", { name: "Excel" });
const download = () => vi.mocked(platform.files.download);

beforeEach(() => {
  vi.spyOn(platform.files, "download").mockReturnValue();
});
afterEach(() => {
  vi.restoreAllMocks();
});

async function press(write: Write) {
  draw(
    <>
      <WorkbookButton write={write}>Excel</WorkbookButton>
      <Toaster />
    </>,
  );
  await button.click();
}

const [from, to] = ["2026-07-01", "2026-07-31"];
const july = profitReport(EMPTY_STATE, { label: "July", start: from, end: to }, true);

it.each<[string, string, Write]>([
  ["items.xlsx", "items", ({ downloadXlsx }) => downloadXlsx("items", [])],
  ["bills.xlsx", "bills", ({ downloadXlsx }) => downloadXlsx("bills.xlsx", [])],
  [
    `ravelkit-report-${from}-to-${to}.xlsx`,
    "Hatu Vesk report July",
    ({ exportReport }) => exportReport(reportInput(july, EMPTY_STATE)),
  ],
  [
    `ravelkit-attendance-${from}-to-${to}.xlsx`,
    "Hatu Vesk attendance",
    ({ exportAttendance }) => exportAttendance({ staff: [], attendance: [], from, to }),
  ],
])("saves %s with the title %s, in XML that a strict reader takes", async (name, title, write) => {
  await press(write);
  await expect.poll(download).toHaveBeenCalledOnce();
  const [savedAs, workbook] = download().mock.calls[0] as [string, Blob];
  expect([savedAs, workbook.type]).toEqual([name, "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet"]);

  const files = Object.values(unzipSync(new Uint8Array(await workbook.arrayBuffer())));
  const parts = files.map((bytes) => new DOMParser().parseFromString(strFromU8(bytes), "text/xml"));
  expect(parts.flatMap((part) => part.querySelector("parsererror, title")?.textContent ?? [])).toEqual([title]);
});

it("is seen at work before it writes, and says so when that fails", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  const busyWhileWriting: unknown[] = [];
  await press(() => {
    busyWhileWriting.push(button.element().ariaBusy);
    throw new RangeError("Array buffer allocation failed");
  });
  await expect.element(page.getByText("The file could not be made. Please try again.")).toBeVisible();
  await expect.element(button).not.toHaveAttribute("aria-busy");
  expect(busyWhileWriting).toEqual(["true"]);
});
