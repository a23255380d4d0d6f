import { APP_NAME } from "@/base/config";
import { Btn } from "@/kit/Btn";
import { PressButtons } from "@/kit/Choice";
import { FormField } from "@/kit/Field";
import { TextField } from "@/kit/TextField";
import { BUSINESS_TYPES } from "../types/businessTypes";
import { TYPE_ICONS } from "../types/typeIcons";
import { chooseTeamSize, chooseType } from "./apps/appChoice";
import { AppMatrix } from "./apps/AppMatrix";
import { ClinicSetup } from "./clinic/ClinicSetup";
import { OptionCard } from "./OptionCard";
import type { Setup } from "./setup";
import { isName } from "./state";
import { NextButton, Step } from "./Step";

const STAFF_SIZE_OPTIONS = [
  { value: "individual", label: "Just me", sub: "I run it alone" },
  { value: "small", label: "1–5 staff", sub: "Small team" },
  { value: "team", label: "6+ staff", sub: "Growing team" },
] as const;

const SAMPLE_NAMES: Readonly<Record<string, string>> = {
  manufacturer: "e.g. Apex Precision Fabrication & Works",
  school: "e.g. Gyan Public School & Academy",
  restaurant: "e.g. Royal Spice Bistro & Cafe",
  jewellery: "e.g. Shree Ratnam Jewellers",
  clinic: "e.g. Sanjeevani Multi-Speciality Clinic & Hospital",
  salon: "e.g. Aura Luxury Salon & Spa",
  wholesale: "e.g. Gupta Traders & Distributors",
};

/** What the business does, and with which apps. A clinic is asked more in between. */
export function OperationsPhase({ setup, onLaunch }: { setup: Setup; onLaunch: () => void }) {
  const { subStep, goTo, goToSubStep, goBack } = setup;
  const back = () => goBack();
  if (subStep === "scale") return <BusinessTypeStep {...setup} />;
  if (subStep === "healthcare")
    return <ClinicSetup {...setup} onBackToScale={back} onComplete={() => goToSubStep("apps")} />;
  return <AppMatrix {...setup} onBack={back} onNext={onLaunch} onOptionalDetails={() => goTo(3)} />;
}

function BusinessTypeStep({ state, updateState, goToSubStep, goBack }: Setup) {
  const type = BUSINESS_TYPES.find(({ id }) => id === state.operatingScale);
  const isNamed = isName(state.businessName);
  const firstName = state.firstName.trim();
  const staffNote =
    state.staffCount === "individual" ? (
      <>
        Staff management stays <b>off</b> — staff, attendance and salary are hidden to keep things simple. You can turn
        team mode on anytime in Settings.
      </>
    ) : (
      <>
        Staff management <b>on</b> — staff profiles, attendance punch-in and auto-salary will be enabled.
      </>
    );

  return (
    <Step
      chip="Step 2 of 3 · Business Operations"
      title={firstName ? `Hello ${firstName}, tell us about your business` : "Tell us about your business"}
      sub={`From micro-retailers to factories and academies, ${APP_NAME} adapts its tools so you only see what your business actually uses.`}
      hint={!isNamed && "Enter your business name to continue."}
      buttons={
        <>
          <Btn tone="ghost" onClick={() => goBack()}>
            ← Back
          </Btn>
          <NextButton disabled={!isNamed} onClick={() => goToSubStep(type?.id === "clinic" ? "healthcare" : "apps")}>
            Choose apps
          </NextButton>
        </>
      }
    >
      <TextField
        label="Business or Brand Name"
        hint="This name appears on customer receipts, invoices, and your workspace header."
        placeholder={SAMPLE_NAMES[type?.id ?? ""] ?? "e.g. Sharma Supermarket & General Store"}
        autoComplete="organization"
        value={state.businessName}
        onChange={(businessName) => updateState({ businessName })}
      />
      <FormField
        label="Select Your Operating Model"
        hint={`Next, we will show you the exact recommended apps for ${type?.title ?? "your business"} and what you miss if any app is turned off.`}
      >
        <div className="wiz-trades">
          {BUSINESS_TYPES.map(({ id, title, subtitle }) => (
            <OptionCard
              key={id}
              icon={TYPE_ICONS[id]}
              title={title}
              text={subtitle}
              isChosen={id === type?.id}
              onChoose={() => updateState(chooseType(state, id))}
            />
          ))}
        </div>
      </FormField>
      <FormField label="How many staff do you have?" hint={<span>{staffNote}</span>}>
        <PressButtons
          options={STAFF_SIZE_OPTIONS}
          value={state.staffCount}
          onChange={(size) => updateState(chooseTeamSize(state, size))}
        />
      </FormField>
    </Step>
  );
}
