import { expect, it, vi } from "vitest";
import { page } from "vitest/browser";
import { updater, type Updater, type UpdaterState } from "@/settings/shared/updater";
import { platform } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { SupportChat } from "./SupportChat";
import { UpdateCard } from "./UpdateCard";

const button = (name: string) => page.getByRole("button", { name });

it("runs no look-up for the support chat, and asks the same question again", async ({ onTestFinished }) => {
  const request = vi
    .spyOn(platform.network, "request")
    .mockResolvedValueOnce(Response.json({ ok: true, calls: [{ id: "1", name: "daily_brief" }] }))
    .mockResolvedValueOnce(Response.json({ ok: true, reply: "Use a **backup**. [[open:home]]" }));
  onTestFinished(() => request.mockRestore());
  draw(<SupportChat base="https://website.test" />);

  await button("I forgot my PIN").click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("Something went wrong.");
  await button("Try again").click();
  await expect.element(page.getByRole("log")).toHaveTextContent(/^I forgot my PINUse a backup. \[\[open:home\]\]$/);
  const body = '{"app":"hatu","messages":[{"role":"user","content":"I forgot my PIN"}]}';
  expect(request.mock.calls.map(([, options]) => options?.body)).toEqual([body, body]);

  await button("Start a new chat").click();
  await expect.element(page.getByText("Try asking")).toBeVisible();
});

/** An Android phone with this version installed, while 2.0.0 is published. */
function phoneWith(installed: string) {
  let state = updater.current();
  let tell = () => {};
  const change = (to: Partial<UpdaterState>) => {
    state = { ...state, ...to };
    tell();
  };
  const phone = {
    ...updater,
    hasUpdateServer: true,
    installedVer: () => installed,
    fetchLatest: vi.fn().mockResolvedValue({ tag: "2.0.0", url: "https://updates.test/app.apk" }),
    shaFor: () => "abc",
    updaterKind: () => "Android",
    current: () => state,
    subscribe: (listener: () => void) => ((tell = listener), () => {}),
    takeUpdate: vi.fn(async () => change({ phase: "downloading", pct: 40 })),
    applyUpdate: vi.fn(),
  };
  draw(<UpdateCard updater={phone as unknown as Updater} />);
  return { ...phone, change };
}

it("downloads a newer installer, and opens it with a second tap", async () => {
  const { fetchLatest, takeUpdate, applyUpdate, change } = phoneWith("1.9.0");
  fetchLatest.mockRejectedValueOnce(new Error("no net"));
  await button("Check for updates").click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("Could not check for updates.");

  await button("Check for updates").click();
  await button("Install 2.0.0 · Installed 1.9.0").click();
  const offer = { url: "https://updates.test/app.apk", sha: "abc", tag: "2.0.0", web: false };
  expect(takeUpdate).toHaveBeenCalledExactlyOnceWith(offer, expect.any(Function));
  await expect.element(page.getByText("40%")).toBeVisible();
  await expect.element(button("Check for updates")).toBeDisabled();

  change({ phase: "ready" });
  await button("Open installer").click();
  expect(applyUpdate).toHaveBeenCalledOnce();
});

it("offers no installer in a plain browser", async () => {
  phoneWith("");
  await button("Check for updates").click();
  await expect.element(page.getByRole("status")).toHaveTextContent("✓ Installed · You're on the latest version.");
  await expect.element(button("Install")).not.toBeInTheDocument();
});
