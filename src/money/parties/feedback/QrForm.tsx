import { RefreshCw, Share2 } from "lucide-react";
import { APP_NAME } from "@/base/config";
import { Btn } from "@/kit/Btn";
import { ErrorNote } from "@/kit/Note";
import { Segmented } from "@/kit/Segmented";
import { TextField } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { type QrSettings, USUAL_MESSAGE } from "./savedQr";
import type { FeedbackQr } from "./useFeedbackQr";

const MODES = [
  { value: "form", label: `${APP_NAME} form` },
  { value: "google", label: "Google review" },
] as const;

interface QrFormProps {
  qr: FeedbackQr;
  typed: QrSettings;
  onChange: (typed: QrSettings) => void;
  onShare: () => void;
}

/** What the QR says and where it leads. */
export function QrForm({ qr, typed, onChange, onShare }: QrFormProps) {
  const t = useT();
  const { config, error, isBusy, isLoading } = qr;
  return (
    <>
      <Segmented
        label="Where the QR leads"
        options={MODES}
        value={typed.mode}
        onChange={(mode) => onChange({ ...typed, mode })}
      />
      <TextField
        label="Card message"
        placeholder={USUAL_MESSAGE}
        maxLength={200}
        value={typed.message}
        onChange={(message) => onChange({ ...typed, message })}
      />
      {typed.mode === "google" && (
        <TextField
          label="Google Maps link"
          placeholder="https://…"
          inputMode="url"
          hint={t("fq_maps_help")}
          value={typed.googleUrl}
          onChange={(googleUrl) => onChange({ ...typed, googleUrl })}
        />
      )}
      {error && <ErrorNote>{error}</ErrorNote>}
      <div className="flex flex-wrap gap-2">
        <Btn busy={isBusy} onClick={() => void qr.publish(typed)}>
          {isBusy ? t("fq_creating") : config ? "Update QR" : "Generate QR"}
        </Btn>
        {config && (
          <Btn tone="icon" aria-label="Share QR card" onClick={onShare}>
            <Share2 />
          </Btn>
        )}
        {config?.mode === "form" && (
          <Btn tone="ghost" icon={<RefreshCw />} busy={isLoading} onClick={() => qr.loadInbox(config.code)}>
            {isLoading ? t("loading") : "Refresh inbox"}
          </Btn>
        )}
      </div>
    </>
  );
}
