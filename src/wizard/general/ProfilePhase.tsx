import { APP_NAME } from "@/base/config";
import { Badge } from "@/kit/Badge";
import { PressButtons } from "@/kit/Choice";
import { FormField } from "@/kit/Field";
import { Select } from "@/kit/Select";
import { TextInput } from "@/kit/TextField";
import { LANGS } from "@/language/languages";
import { useT } from "@/language/useT";
import { COUNTRIES, countryProfile, isIndia, WIZARD_LANGUAGES } from "./countries";
import { type Entries, isName } from "./state";
import { NextButton, Step } from "./Step";

interface ProfilePhaseProps extends Entries {
  onNext: () => void;
  onLanguageChange: (code: string) => void;
}

const COUNTRY_OPTIONS = COUNTRIES.map(({ name, dialCode }) => ({ value: name, label: `${name} (${dialCode})` }));
const LANGUAGE_OPTIONS = WIZARD_LANGUAGES.map(({ code, label, native }) => ({
  value: code,
  label: native,
  sub: LANGS.some((known) => known.code === code) ? label : `${label} · shows English`,
}));

/** Who the owner is, where the business operates, and in which language. */
export function ProfilePhase({ state, updateState, onNext, onLanguageChange }: ProfilePhaseProps) {
  const t = useT();
  const country = countryProfile(state.country);
  const isAtHome = isIndia(state.country);
  const chooseLanguage = (language: string) => {
    updateState({ language });
    onLanguageChange(language);
  };
  return (
    <Step
      chip="Step 1 of 3 · Personal Profile"
      title="Let’s set up your profile"
      sub={`${APP_NAME} personalizes your workspace language, currency, and local compliance based on where you operate.`}
      buttons={
        <NextButton disabled={!isName(state.firstName)} onClick={onNext}>
          Continue to Business Details
        </NextButton>
      }
    >
      <FormField label="Your Name" hint="Used to address you respectfully and label authorized invoices.">
        <div className="wiz-pair">
          <TextInput
            aria-label={t("ob_first")}
            placeholder="First name (e.g. Rahul)"
            autoComplete="given-name"
            value={state.firstName}
            onChange={(firstName) => updateState({ firstName })}
          />
          <TextInput
            aria-label={t("ob_last")}
            placeholder="Last name / Surname"
            autoComplete="family-name"
            value={state.lastName}
            onChange={(lastName) => updateState({ lastName })}
          />
        </div>
      </FormField>
      <div className="wiz-pair">
        <FormField
          label="Operating Country"
          hint={
            isAtHome
              ? `Auto-activates local ${country.taxType} tax rules and billing rails.`
              : "For now bills follow the GST rules of India in every country."
          }
        >
          <Select
            options={COUNTRY_OPTIONS}
            value={country.name}
            onChange={(name) => updateState({ country: name, currency: countryProfile(name).currency })}
          />
        </FormField>
        <FormField
          label="Primary Currency"
          hint={
            isAtHome
              ? `All financial reports, POS cart, and invoices will use ${state.currency}.`
              : `Kept in your profile. For now bills and reports are in ₹, not in ${state.currency}.`
          }
        >
          <p className="flex min-h-11 items-center justify-between rounded-md bg-soft px-3">
            <b>
              {state.currency} ({country.currencySymbol})
            </b>
            <Badge tone="green">Auto-Selected</Badge>
          </p>
        </FormField>
      </div>
      <FormField
        className="wiz-four"
        label="Workspace Language"
        hint="The app switches immediately when you pick a language. This setup stays in English."
      >
        <PressButtons options={LANGUAGE_OPTIONS} value={state.language} onChange={chooseLanguage} />
      </FormField>
    </Step>
  );
}
