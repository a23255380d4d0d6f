import { Camera, CameraOff, Zap, ZapOff } from "lucide-react";
import { cn } from "@/base/classNames";
import { APP_NAME } from "@/base/config";
import { Btn } from "@/kit/Btn";
import { useT } from "@/language/useT";
import { platform } from "@/store/useBiz";
import type { ScannerDevice, ScannerState } from "./scanner/scannerDevice";
import { useScanner } from "./scanner/useScanner";
import "./scanner/scanner.css";

export interface BarcodeScannerProps {
  /** The camera runs while this is true. */
  active: boolean;
  /** Gets each code as it was read. One held in view comes again about every 900 ms. */
  onDetected: (code: string) => void;
  onState?: (state: ScannerState) => void;
  /** Gives the box its size. */
  className?: string;
  /** Stands in for the camera and decoder of this device. */
  device?: ScannerDevice;
}

/** The camera box that reads barcodes. What a code means is its caller's business, as is a field to type codes. */
export function BarcodeScanner({ className, ...scanning }: BarcodeScannerProps) {
  const t = useT();
  const { video, state, hasTorch, torchOn, toggleTorch, retry } = useScanner(scanning);

  return (
    <div className={cn("scanner", className)} data-state={state}>
      <video ref={video} muted playsInline />
      {state === "live" ? (
        <div className="scanner-frame">
          <i />
        </div>
      ) : (
        <ScannerNote state={state} onRetry={retry} />
      )}
      {hasTorch && (
        <Btn
          tone="icon"
          className="scanner-torch"
          aria-label={t(torchOn ? "bc_torch_off" : "bc_torch_on")}
          onClick={() => void toggleTorch()}
        >
          {torchOn ? <ZapOff /> : <Zap />}
        </Btn>
      )}
    </div>
  );
}

/** What the box says while there is no picture: what is awaited, or how to get a picture. */
function ScannerNote({ state, onRetry }: { state: Exclude<ScannerState, "live">; onRetry: () => void }) {
  const t = useT();
  const inPhoneApp = platform.phone.isNativeAppNow();

  if (state === "starting" || state === "asking")
    return (
      <output className="scanner-note">
        <Camera className="scanner-wait" />
        <b>{t(state === "starting" ? "bc_starting" : "bc_waiting_perm")}</b>
        {state === "asking" && <span>{t(inPhoneApp ? "bc_allow_prompt" : "bc_allow_next")}</span>}
      </output>
    );
  if (state === "nocam" || state === "unsupported")
    return (
      <output className="scanner-note">
        <CameraOff />
        <b>{t(state === "nocam" ? "bc_no_camera" : "bc_unsupported")}</b>
        <span>{t(state === "nocam" ? "bc_typed_scan" : "bc_use_gun")}</span>
      </output>
    );
  return (
    <div className="scanner-note" role="alert">
      <CameraOff />
      <b>{t(state === "denied" ? "bc_perm_denied" : "bc_blocked")}</b>
      <p>{HELP[state][inPhoneApp ? "phone" : "browser"]}</p>
      <Btn tone="ghost" onClick={onRetry}>
        {state === "denied" ? "Retry" : t("bc_turned_on")}
      </Btn>
      <p>{t("bc_perm_hint")}</p>
    </div>
  );
}

const HELP = {
  denied: {
    phone: `${APP_NAME} needs the camera to read barcodes. Tap Retry, then tap Allow when the phone asks.`,
    browser: "This browser needs the camera to read barcodes. Tap Retry, then choose Allow in the prompt.",
  },
  blocked: {
    phone: `Your phone has stopped asking, so Retry alone will not work. Open Phone Settings, then Apps, then ${APP_NAME}, then Permissions, then Camera, and turn it on.`,
    browser:
      "This browser will not ask again. Open the padlock icon in the address bar, then Site settings, then Camera, and set it to Allow.",
  },
};
