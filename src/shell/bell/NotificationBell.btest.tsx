import { MemoryRouter } from "react-router";
import { expect, it, vi } from "vitest";
import { page } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { NotificationBell } from "./NotificationBell";

it("falls silent over a damaged record, and leaves the page alone", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  useBiz.setState({ sales: [null as never] });
  draw(
    <MemoryRouter>
      <NotificationBell />
      <h1>Bills</h1>
    </MemoryRouter>,
  );
  await expect.element(page.getByRole("button", { name: "Notifications could not be read" })).toBeDisabled();
  await expect.element(page.getByRole("heading", { name: "Bills" })).toBeVisible();
});
