import type { BarcodeDecoder } from "@/platform/barcodeDecoder";
import type { OpenCamera } from "@/platform/device";
import type { Platform } from "@/platform/platform";

/** What the scanner box shows. */
export type ScannerState = "starting" | "asking" | "live" | "denied" | "blocked" | "nocam" | "unsupported";

const REPEAT_MS = 900;
const BUZZ_MS = 45;

/** What all scanners of the window share. */
export interface ScannerDevice {
  openCamera(signal: AbortSignal): Promise<OpenCamera | Extract<ScannerState, "denied" | "blocked" | "nocam">>;
  openDecoder(): Promise<BarcodeDecoder>;
  /** Tells the user by ear and hand that a code was read. */
  confirmCode(): void;
}

/** Makes the scanners' device; a test gives its own camera and decoder. */
export function createScannerDevice(
  platform: Pick<Platform, "camera" | "page">,
  openDecoder: () => Promise<BarcodeDecoder>,
  beep: () => void,
): ScannerDevice {
  // Refused twice, a browser stops asking, and only its settings help.
  let refusals = 0;
  return {
    openDecoder,
    async openCamera(signal) {
      const { camera } = platform;
      if (!camera.available) return "nocam";
      if (refusals > 0 && (await camera.permission()) === "denied") return "blocked";
      const answer = await camera.open(signal);
      if (answer.ok) {
        refusals = 0;
        return answer.camera;
      }
      if (answer.error !== "refused") return "nocam";
      refusals++;
      return refusals > 1 ? "blocked" : "denied";
    },
    confirmCode() {
      for (const signal of [beep, () => platform.page.vibrate(BUZZ_MS)])
        try {
          signal();
        } catch {
          // A code counts without them.
        }
    },
  };
}

/** Tells whether a code is new, and not the last one still held before the camera. */
export function createRepeatGuard(): (code: string, now: number) => boolean {
  let last = { code: "", at: 0 };
  return (code, now) => {
    // A dropped repeat leaves the time alone, so that a code held in view counts again every 900 ms.
    if (code === last.code && now - last.at < REPEAT_MS) return false;
    last = { code, at: now };
    return true;
  };
}
