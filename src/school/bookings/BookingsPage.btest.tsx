import { expect, it, onTestFinished, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { BookingsPage } from "./BookingsPage";

it("takes the first booking of the morning for that day, also when the page stood open overnight", async () => {
  vi.setSystemTime("2026-07-16T20:00");
  onTestFinished(() => void vi.useRealTimers());
  draw(<BookingsPage />);
  await page.getByRole("button", { name: "+ New booking" }).click();
  await expect.element(page.getByLabelText("Booking Date")).toHaveValue("2026-07-16");
  vi.setSystemTime("2026-07-17T09:15");
  await expect.element(page.getByLabelText("Booking Date")).toHaveValue("2026-07-17");
  await page.getByLabelText("Client Name").fill("Asha");
  await page.getByLabelText("Service name").fill("Haircut");
  await page.getByLabelText("Note").fill("MH12 AB 1234");
  await page.getByRole("button", { name: /^Confirm Booking/ }).click();
  await expect.element(page.getByRole("article")).toHaveTextContent(/Asha.*MH12 AB 1234/);
  expect(useBiz.getState().appointments).toMatchObject([{ date: "2026-07-17", client: "Asha" }]);
});

it.each([
  { typed: "2026-07-18", shown: "2026-07-18" },
  { typed: "2026-07-15", shown: "2026-07-16" },
])("opens a booking for Asha that was put aside on $typed with the day $shown", async ({ typed, shown }) => {
  vi.setSystemTime("2026-07-16T20:00");
  onTestFinished(() => void vi.useRealTimers());
  draw(<BookingsPage />);
  const open = () => page.getByRole("button", { name: "New booking", exact: true }).click();
  await open();
  await page.getByLabelText("Booking Date").fill(typed);
  await page.getByLabelText("Client Name").fill("Asha");
  await userEvent.keyboard("{Escape}");
  await open();
  await expect.element(page.getByLabelText("Booking Date")).toHaveValue(shown);
});
