import { ArrowLeft, ArrowRight, LoaderCircle } from "lucide-react";
import {
  type ComponentType,
  type KeyboardEvent,
  type MouseEvent,
  type SubmitEvent,
  useId,
  useRef,
  useState,
} from "react";
import { useStore } from "zustand";
import { APP_NAME } from "@/base/config";
import { cn } from "@/base/classNames";
import { belongsToWord } from "@/kit/belongsToWord";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { ErrorNote } from "@/kit/Note";
import { useBackKey } from "@/kit/useBackKey";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import { lookupPin } from "@/store/profile/lookupPin";
import { platform } from "@/store/useBiz";
import type { OnDone } from "../parts/handOver";
import { BizStep } from "./BizStep";
import { BrandStep } from "./BrandStep";
import { ContactStep } from "./ContactStep";
import { EnterHint } from "./EnterHint";
import { textFields } from "./fields";
import { WIZARD_FONT_STACK } from "./fonts";
import { DISTRIBUTOR_STEPS, LAST_STEP } from "./form";
import { createSetup, type Setup } from "./setup";
import { StepBar } from "./StepBar";
import { TaxStep } from "./TaxStep";
import { TypeStep } from "./TypeStep";
import { useStepEntrance } from "./useStepEntrance";
import { YouStep } from "./YouStep";
import "../parts/wizard.css";

const STEP_PARTS: Readonly<Record<(typeof DISTRIBUTOR_STEPS)[number], ComponentType<Setup>>> = {
  you: YouStep,
  type: TypeStep,
  biz: BizStep,
  contact: ContactStep,
  tax: TaxStep,
  brand: BrandStep,
};

interface DistributorWizardProps {
  initialName?: string;
  initialEmail?: string;
  onDone: OnDone;
  onBack?: () => void;
}

/** Sets up a wholesale business in six short steps. */
export function DistributorWizard({ initialName = "", initialEmail = "", onDone, onBack }: DistributorWizardProps) {
  const t = useT();
  const [store] = useState(() => createSetup(platform, lookupPin, { name: initialName, email: initialEmail }));
  const setup = useStore(store);
  const frame = useRef<HTMLFormElement>(null);
  const title = useId();
  useStepEntrance(frame, setup.step, setup.direction);
  useBackKey(setup.step + (onBack ? 1 : 0), () => setup.goBack(onBack));

  const name = DISTRIBUTOR_STEPS[setup.step]!;
  const Step = STEP_PARTS[name];
  const isLast = setup.step === LAST_STEP;
  const launching = setup.launch === "running";
  const counts = { n: setup.step + 1, total: DISTRIBUTOR_STEPS.length };

  const submit = (event: SubmitEvent) => {
    event.preventDefault();
    // When the step can't be left yet, the caret goes to what is missing.
    const focusMissing = () => frame.current?.querySelector<HTMLElement>("[aria-invalid=true]")?.focus();
    void setup.goOn(onDone).then(focusMissing);
  };

  return (
    <main>
      <form ref={frame} className="wiz" style={{ fontFamily: WIZARD_FONT_STACK }} noValidate onSubmit={submit}>
        <header>
          <Btn
            tone="icon"
            className={cn("-ml-2 rounded-full", setup.step === 0 && !onBack && "invisible")}
            aria-label={t("ob_back")}
            onClick={() => setup.goBack(onBack)}
          >
            <ArrowLeft />
          </Btn>
          <StepBar step={setup.step} />
        </header>

        <div aria-live="polite">
          <div key={name} className="wiz-head">
            <p className="cap">{fill(t("ob_step_of"), counts)}</p>
            <h1 id={title}>{t(`ob_${name}_title`)}</h1>
            <p className="text-pretty text-muted">{fill(t(`ob_${name}_sub`), { app: APP_NAME })}</p>
          </div>
        </div>

        <Card as="section" key={name} className="wiz-card" aria-labelledby={title} onKeyDown={goToNextField}>
          <Step {...setup} />
        </Card>

        <footer>
          {setup.launch === "failed" && <ErrorNote>{t("st_save_failed")}</ErrorNote>}
          <Btn type="submit" className="btn-big btn-wide" busy={launching} onClick={keepNextStep}>
            {isLast ? fill(t("ob_launch"), { app: APP_NAME }) : t("ob_continue")}
            {launching ? <LoaderCircle className="spin" /> : <ArrowRight />}
          </Btn>
        </footer>
        <EnterHint />
      </form>
    </main>
  );
}

/** A double click must not skip the next step, whose button stands in the same place. */
const keepNextStep = (click: MouseEvent) => click.detail > 1 && click.preventDefault();

/** Enter walks through the fields of a step; in the last one it is left to the form, which goes on. */
function goToNextField(event: KeyboardEvent<HTMLElement>) {
  const { target, currentTarget } = event;
  if (event.key !== "Enter" || belongsToWord(event)) return;
  const fields = textFields(currentTarget);
  const at = fields.indexOf(target as HTMLInputElement);
  const next = at < 0 ? undefined : fields[at + 1];
  if (!next) return;
  event.preventDefault();
  next.focus();
}
