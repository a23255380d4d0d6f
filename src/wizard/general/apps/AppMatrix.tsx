import { Check, TriangleAlert } from "lucide-react";
import { useId } from "react";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { useT } from "@/language/useT";
import type { Setup } from "../setup";
import { NextButton, Step } from "../Step";
import { APP_MISS_TEXTS } from "./appCatalog";
import { appRows, businessType, enabledApps, resetApps, toggleApp } from "./appChoice";
import { APP_ICONS } from "./appIcons";

interface AppMatrixProps extends Pick<Setup, "state" | "updateState" | "launch"> {
  onNext: () => void;
  onBack: () => void;
  onOptionalDetails: () => void;
}

/** The apps that this kind of business may have, each on or off, and what is lost without it. */
export function AppMatrix({ state, updateState, launch, onNext, onBack, onOptionalDetails }: AppMatrixProps) {
  const t = useT();
  const rows = appRows(state);
  const on = rows.filter(({ isOn }) => isOn).length;
  const hasApps = enabledApps(state).length > 0;
  return (
    <Step
      chip="App Decision Matrix · Customize Your Workspace"
      title="Choose what you need. Know what you miss."
      sub="Every business is unique. Keep the tools you rely on, and see exactly what is disabled if you turn an app off."
      launch={launch}
      aside={
        <Btn tone="ghost" onClick={() => updateState(resetApps(state))}>
          Reset to {businessType(state.operatingScale).title} Defaults
        </Btn>
      }
      buttons={
        <>
          <Btn tone="ghost" onClick={onBack}>
            ← Back
          </Btn>
          {hasApps && (
            <Btn tone="ghost" busy={launch === "running"} onClick={onNext}>
              Skip & launch now
            </Btn>
          )}
          <NextButton disabled={!hasApps} onClick={onOptionalDetails}>
            {t("continue")}
          </NextButton>
        </>
      }
    >
      <p className="wiz-counts">
        <Badge tone="green">
          <Check />
          {on} on
        </Badge>
        <Badge tone="amber">
          <TriangleAlert />
          {rows.length - on} off
        </Badge>
        <span className="small ms-auto max-sm:hidden">You can always re-enable apps in Settings</span>
      </p>
      <div className="grid gap-2">
        {rows.map((row) => (
          <AppRow key={row.app.id} {...row} onToggle={() => updateState(toggleApp(state, row.app.href))} />
        ))}
      </div>
    </Step>
  );
}

function AppRow({ app, isOn, isRecommended, onToggle }: ReturnType<typeof appRows>[number] & { onToggle: () => void }) {
  const Icon = APP_ICONS[app.id];
  const words = useId();
  return (
    <button
      type="button"
      className="wiz-type"
      role="switch"
      aria-checked={isOn}
      aria-label={app.name}
      aria-describedby={words}
      onClick={onToggle}
    >
      <span className="tile">
        <Icon />
      </span>
      <span className="words" id={words}>
        <span className="flex flex-wrap items-center gap-x-2">
          <b>{app.name}</b>
          {isRecommended && <Badge>Recommended</Badge>}
        </span>
        <span className="small line-clamp-2">{app.tagline}</span>
        {!isOn && (
          <span className="note note-warn mt-1 block">
            <b>What you miss without this:</b> {APP_MISS_TEXTS[app.id]}
          </span>
        )}
      </span>
      <span className="tick">{isOn && <Check className="i-s" />}</span>
    </button>
  );
}
