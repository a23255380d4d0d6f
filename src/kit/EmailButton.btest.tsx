import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { page } from "vitest/browser";
import type { EmailResult } from "@/platform/email";
import { platform } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { EmailButton } from "./EmailButton";

const sendAppEmail = vi.hoisted(() => vi.fn());
vi.mock("@/platform/email", () => ({ createMailer: () => ({ sendAppEmail }) }));

const HREF = "mailto:titli@example.com?subject=Bill";
const refused: EmailResult = { ok: false, via: "mailto", href: HREF };
let openUrl: ReturnType<typeof vi.spyOn>;

beforeEach(() => {
  openUrl = vi.spyOn(platform.page, "openUrl").mockResolvedValue(true);
  draw(
    <MemoryRouter>
      <EmailButton to="titli@example.com" subject="Bill" text="Attached" />
    </MemoryRouter>,
  );
});
afterEach(() => {
  vi.restoreAllMocks();
});

it.each([
  ["sent", { ok: true, via: "app", href: HREF }, "Emailed ✓", 0],
  ["refused by the server", { ...refused, error: "That address was refused." }, "That address was refused.", 0],
  ["without a connection", { ...refused, error: "No connection" }, "Mail app", 1],
  ["over the hourly limit", { ...refused, error: "Hourly limit reached", needOwner: true }, "Link your email", 0],
] as const)("says what became of a mail: %s", async (_, result, text, opened) => {
  sendAppEmail.mockResolvedValue(result);
  await page.getByRole("button", { name: "Email" }).click();
  await expect.element(page.getByText(text, { exact: true })).toBeVisible();
  expect(openUrl).toHaveBeenCalledTimes(opened);
});
