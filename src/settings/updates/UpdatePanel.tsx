import { Download, RefreshCw } from "lucide-react";
import type { ReactNode } from "react";
import { Btn } from "@/kit/Btn";
import { ErrorNote } from "@/kit/Note";
import { useT } from "@/language/useT";
import { DownloadProgress } from "../shared/DownloadProgress";
import { type UpdateOffer, updater, type UpdaterState } from "../shared/updater";

interface UpdatePanelProps {
  state: UpdaterState;
  offer: UpdateOffer | null;
  onStartOver: () => void;
}

/** The next step of an update, by where it stands. */
export function UpdatePanel({ state, offer, onStartOver }: UpdatePanelProps) {
  const t = useT();

  function install() {
    if (offer)
      void (updater.updaterKind() === "none" ? updater.openUpdateUrl(offer.url) : updater.takeUpdate(offer, t));
  }
  const link = offer && updater.linkTo(offer);
  const linkButton = (label: string) =>
    link && (
      <Btn tone="ghost" onClick={() => void updater.openUpdateUrl(link)}>
        {label}
      </Btn>
    );

  switch (state.phase) {
    case "idle":
      return (
        offer && (
          <Step text={<Words title={`Version ${offer.tag} is available!`}>{offer.note}</Words>}>
            <Btn icon={<Download />} onClick={install}>
              Download and install v{offer.tag}
            </Btn>
            {linkButton("Direct download link")}
          </Step>
        )
      );
    case "downloading":
      return <DownloadProgress state={state} inMegabytes={!offer?.web} />;
    case "verifying":
    case "installing":
      return (
        <output className="flex items-center gap-2">
          <RefreshCw className="spin" />
          {state.message}
        </output>
      );
    case "ready":
      return (
        <Step
          text={
            <Words title="Update package ready">
              The latest build is already downloaded and verified on your device. Tap below to launch the package
              installer.
            </Words>
          }
        >
          <Btn onClick={() => void updater.applyUpdate(t)}>Open installer to apply</Btn>
          <Btn tone="ghost" onClick={onStartOver}>
            Dismiss
          </Btn>
        </Step>
      );
    case "error":
      return (
        <Step
          text={
            <ErrorNote>
              <b className="block">{state.message || "Update error"}</b>
              {state.error}
            </ErrorNote>
          }
        >
          <Btn onClick={install}>Retry update</Btn>
          {linkButton("Download APK file directly")}
          <Btn tone="ghost" onClick={onStartOver}>
            Clear error
          </Btn>
        </Step>
      );
  }
}

function Step({ text, children }: { text: ReactNode; children: ReactNode }) {
  return (
    <div className="grid gap-3 border-t pt-4 wrap-anywhere">
      {text}
      <div className="grid gap-2 sm:flex sm:flex-wrap">{children}</div>
    </div>
  );
}

function Words({ title, children }: { title: string; children?: string }) {
  return (
    <div>
      <b>{title}</b>
      {children && <p className="text-ink-2 whitespace-pre-line">{children}</p>}
    </div>
  );
}
