import { expect, it, vi } from "vitest";
import { page } from "vitest/browser";
import type { OpenCamera } from "@/platform/device";
import { draw } from "@/test/draw";
import { BarcodeScanner } from "./BarcodeScanner";
import type { ScannerDevice } from "./scanner/scannerDevice";

/** A camera on an empty wall, with a decoder that reads what the test holds before it. */
function aDevice() {
  const camera = {
    stream: document.createElement("canvas").captureStream(),
    hasTorch: true,
    setTorch: vi.fn(async () => true),
    stop: vi.fn(),
  } satisfies OpenCamera;
  const read = vi.fn(async () => "");
  const device = {
    openCamera: vi.fn<ScannerDevice["openCamera"]>(async () => camera),
    openDecoder: vi.fn(async () => ({ read, pause: 0 })),
    confirmCode: vi.fn(),
  } satisfies ScannerDevice;
  return { camera, read, device };
}

const scan = (device: ScannerDevice, onDetected: (code: string) => void, active = true) =>
  draw(<BarcodeScanner active={active} onDetected={onDetected} device={device} />);

it("hands over a code once, to whoever asks now, and switches the camera off at the end", async () => {
  const { camera, read, device } = aDevice();
  const [before, now] = [vi.fn(), vi.fn()];
  scan(device, before);
  scan(device, now);
  read.mockResolvedValue("8901030865275");
  await expect.poll(() => now).toHaveBeenCalledWith("8901030865275");
  await page.getByRole("button", { name: "Torch on" }).click();
  await expect.element(page.getByRole("button", { name: "Torch off" })).toBeVisible();
  expect(camera.setTorch).toHaveBeenCalledWith(true);
  expect(before).not.toHaveBeenCalled();
  expect(device.openCamera).toHaveBeenCalledTimes(1);

  scan(device, now, false);
  expect(camera.stop).toHaveBeenCalledTimes(1);
  expect(document.querySelector("video")!.srcObject).toBeNull();
});

it("delivers nothing after the end, and switches off a camera that comes late", async () => {
  const { camera, read, device } = aDevice();
  const onDetected = vi.fn();
  let finish = (_: string) => {};
  read.mockImplementation(() => new Promise((done) => (finish = done)));
  scan(device, onDetected);
  await expect.poll(() => read).toHaveBeenCalled();
  scan(device, onDetected, false);
  finish("8901030865275");

  let arrive = (_: OpenCamera) => {};
  device.openCamera.mockImplementation(() => new Promise((done) => (arrive = done)));
  scan(device, onDetected);
  await expect.element(page.getByText("Waiting for camera permission…")).toBeVisible();
  scan(device, onDetected, false);
  arrive(camera);
  await expect.poll(() => camera.stop).toHaveBeenCalledTimes(2);
  expect(onDetected).not.toHaveBeenCalled();
});

it("says what to do when the camera is refused or cannot read codes", async () => {
  const { device } = aDevice();
  device.openCamera.mockResolvedValueOnce("denied").mockResolvedValueOnce("blocked");
  device.openDecoder.mockRejectedValue(new Error("not loaded"));
  scan(device, vi.fn());
  await page.getByRole("button", { name: "Retry" }).click();
  await page.getByRole("button", { name: "I turned it on — check again" }).click();
  await expect.element(page.getByText("Barcode reading not supported here")).toBeVisible();
});
