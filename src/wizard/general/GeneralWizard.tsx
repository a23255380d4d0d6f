import { ArrowLeft } from "lucide-react";
import { type CSSProperties, useState } from "react";
import { useStore } from "zustand";
import { Btn } from "@/kit/Btn";
import { useBackKey } from "@/kit/useBackKey";
import { useT } from "@/language/useT";
import { tellMenuChange } from "@/navigation/useNavigation";
import { lookupPin } from "@/store/profile/lookupPin";
import { platform, useBiz } from "@/store/useBiz";
import type { OnDone } from "../parts/handOver";
import { CompliancePhase } from "./CompliancePhase";
import { OperationsPhase } from "./OperationsPhase";
import { ProfilePhase } from "./ProfilePhase";
import { createSetup } from "./setup";
import { newState } from "./state";
import "../parts/wizard.css";
import "./general.css";

interface GeneralWizardProps {
  initialName?: string;
  initialEmail?: string;
  onDone: OnDone;
  onBack?: () => void;
}

/** Sets up a business of any trade: who you are, what you do and with which apps, and what your bills say. */
export function GeneralWizard({ initialName, initialEmail, onDone, onBack }: GeneralWizardProps) {
  const t = useT();
  const [store] = useState(() => {
    const { lang, setLang } = useBiz.getState();
    const { storage, images } = platform;
    const device = { storage, images, lookupPin, setLang, tellMenuChange, hasOthers: onBack !== undefined };
    return createSetup(device, newState({ name: initialName, email: initialEmail, lang }));
  });
  const setup = useStore(store);
  const setLang = useBiz((state) => state.setLang);
  const { phase, subStep, direction } = setup;
  const step = subStep === "scale" ? phase : 3;
  useBackKey(phase - 1 + (subStep === "scale" ? 0 : 1) + (onBack ? 1 : 0), () => setup.goBack(onBack));
  const launch = () => void setup.finish(onDone);

  return (
    <main lang="en" className="wiz wiz-wide" style={{ "--direction": direction } as CSSProperties}>
      <header className="min-h-(--control)">
        {phase === 1 && onBack && (
          <Btn tone="icon" className="-ml-2 rounded-full" aria-label="Cancel onboarding" onClick={onBack}>
            <ArrowLeft />
          </Btn>
        )}
        <div className="meter flex-1" aria-hidden>
          <i style={{ width: `${(step / 3) * 100}%` }} />
        </div>
        <b>{phase === 3 ? t("optional") : `${step} / 3`}</b>
      </header>
      {phase === 1 && <ProfilePhase {...setup} onNext={() => setup.goTo(2)} onLanguageChange={setLang} />}
      {phase === 2 && <OperationsPhase setup={setup} onLaunch={launch} />}
      {phase === 3 && <CompliancePhase setup={setup} onLaunch={launch} />}
    </main>
  );
}
