import { useEffect, useEffectEvent, useRef, useState } from "react";
import { type BarcodeDecoder, openBarcodeDecoder } from "@/platform/barcodeDecoder";
import { createBeep } from "@/platform/beep";
import type { OpenCamera } from "@/platform/device";
import { platform } from "@/store/useBiz";
import { createRepeatGuard, createScannerDevice, type ScannerDevice, type ScannerState } from "./scannerDevice";

/** The scanners of this window: a refusal in one counts for all. */
const ownDevice = createScannerDevice(platform, openBarcodeDecoder, createBeep());

interface Scanning {
  active: boolean;
  onDetected: (code: string) => void;
  onState?: (state: ScannerState) => void;
  device?: ScannerDevice;
}

/** Runs the camera while `active` and hands over each code that it reads. */
export function useScanner({ active, onDetected, onState, device = ownDevice }: Scanning) {
  const video = useRef<HTMLVideoElement>(null);
  const [state, setState] = useState<ScannerState>("starting");
  const [camera, setCamera] = useState<OpenCamera | null>(null);
  const [torchOn, setTorchOn] = useState(false);
  const [attempt, setAttempt] = useState(0);
  const [isNew] = useState(createRepeatGuard);
  const handOver = useEffectEvent(onDetected);
  const say = useEffectEvent((next: ScannerState) => {
    setState(next);
    onState?.(next);
  });

  useEffect(() => {
    if (!active) return;
    const stopping = new AbortController();
    const { signal } = stopping;
    const surface = video.current;

    const accept = (code: string) => {
      if (!code || !isNew(code, Date.now())) return;
      device.confirmCode();
      handOver(code);
    };
    const run = async () => {
      say("starting");
      say("asking");
      const opened = await device.openCamera(signal);
      if (signal.aborted) return typeof opened === "string" ? undefined : opened.stop();
      if (typeof opened === "string") return say(opened);
      if (!surface) return opened.stop();

      signal.addEventListener("abort", () => {
        opened.stop();
        surface.srcObject = null;
      });
      setCamera(opened);
      surface.srcObject = opened.stream;
      // Not awaited: the promise of a camera that shows nothing yet may never be kept.
      surface.play().catch(() => {});
      try {
        const decoder = await device.openDecoder();
        if (signal.aborted) return;
        say("live");
        await readFrames(decoder, surface, signal, accept);
      } catch {
        if (!signal.aborted) say("unsupported");
      }
    };
    void run();

    return () => {
      stopping.abort();
      setCamera(null);
      setTorchOn(false);
    };
  }, [active, attempt, device, isNew]);

  return {
    /** The element that shows the picture. */
    video,
    state,
    torchOn,
    hasTorch: state === "live" && camera?.hasTorch === true,
    toggleTorch: async () => setTorchOn(((await camera?.setTorch(!torchOn)) ?? false) && !torchOn),
    retry: () => setAttempt((count) => count + 1),
  };
}

/** Reads one picture after the other, never two at a time. A picture that cannot be read is skipped. */
async function readFrames(
  decoder: BarcodeDecoder,
  video: HTMLVideoElement,
  signal: AbortSignal,
  accept: (code: string) => void,
) {
  while (!signal.aborted) {
    const code = await decoder.read(video).catch(() => "");
    if (signal.aborted) return;
    accept(code);
    if (decoder.pause > 0) await new Promise((resume) => setTimeout(resume, decoder.pause));
    await new Promise((resume) => requestAnimationFrame(resume));
  }
}
