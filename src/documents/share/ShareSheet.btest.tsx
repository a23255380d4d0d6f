import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { page } from "vitest/browser";
import { Toaster } from "@/kit/Toaster";
import { platform } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { ShareSheet, type ShareSpec } from "./ShareSheet";

const spec: ShareSpec = { title: "Invoice 7", text: "Total: ₹1,180", textHref: "https://wa.me/?text=Total" };
const openUrl = () => vi.mocked(platform.page.openUrl);
const download = () => vi.mocked(platform.files.download);

beforeEach(() => {
  vi.spyOn(platform.page, "openUrl").mockResolvedValue(true);
  vi.spyOn(platform.files, "download").mockReturnValue();
  vi.spyOn(platform.share, "canShare").mockReturnValue(true);
  vi.spyOn(platform.share, "send").mockResolvedValue("cancelled");
});
afterEach(() => {
  vi.restoreAllMocks();
});

const show = (more: Partial<ShareSpec>) =>
  draw(
    <>
      <ShareSheet open onClose={() => {}} spec={{ ...spec, ...more }} />
      <Toaster />
    </>,
  );

it("offers the text alone when there is nothing else", async () => {
  show({});
  await page.getByRole("button", { name: "Text message" }).click();
  expect(openUrl()).toHaveBeenCalledWith(spec.textHref);
  // Close, Text message and Done.
  expect(page.getByRole("button").elements()).toHaveLength(3);
});

it("sends the text when the PDF cannot be made", async () => {
  const failure = vi.spyOn(console, "error").mockReturnValue();
  show({ pdf: { filename: "7.pdf", build: () => Promise.reject(new Error("PDF generation timed out")) } });
  await page.getByRole("button", { name: "WhatsApp PDF" }).click();
  await expect.poll(openUrl).toHaveBeenCalledWith(spec.textHref);
  expect(failure.mock.calls[0][0]).toBe("WhatsApp PDF share failed:");
});

it("takes another press where a slow PDF comes too late for the browser to hand it over by itself", async () => {
  const send = vi.mocked(platform.share.send);
  send.mockResolvedValueOnce("late").mockResolvedValueOnce("unavailable");
  openUrl().mockResolvedValueOnce(false);
  show({ pdf: { filename: "7.pdf", build: () => Promise.resolve(new File(["%PDF"], "7.pdf")) } });
  await page.getByRole("button", { name: "WhatsApp PDF" }).click();
  await page.getByRole("button", { name: "Share it" }).click();
  await page.getByRole("button", { name: "Open WhatsApp" }).click();
  expect([send, download(), openUrl()].map((used) => vi.mocked(used).mock.calls.length)).toEqual([2, 1, 2]);
  await expect.element(page.getByText("Allow popups")).not.toBeInTheDocument();
});

it("downloads the picture of a card, at two and a half times its size, when the user calls its sharing back", async () => {
  show({ imageNode: <div style={{ width: 340, height: 100 }}>₹1,180</div>, imageName: "invoice-7.png" });
  await page.getByRole("button", { name: "Image (PNG)" }).click();
  await expect.poll(download).toHaveBeenCalledOnce();
  const [name, picture] = download().mock.calls[0];
  const { width, height } = await createImageBitmap(picture as File);
  expect([name, width, height]).toEqual(["invoice-7.png", 850, 250]);
});
