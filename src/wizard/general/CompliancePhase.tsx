import { APP_NAME } from "@/base/config";
import { LONGEST_UPI_ID } from "@/base/links";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { FormField } from "@/kit/Field";
import { InfoNote } from "@/kit/Note";
import { TextInput } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { PictureTile } from "../parts/PictureTile";
import { businessType } from "./apps/appChoice";
import { ContactFields } from "./ContactFields";
import { countryProfile } from "./countries";
import { OptionCard } from "./OptionCard";
import type { Picture, Setup } from "./setup";
import type { Entries } from "./state";
import { NextButton, Step } from "./Step";
import { TaxFields } from "./TaxFields";

/** What the bills of the business print. Nothing here must be filled in, and nothing holds the launch back. */
export function CompliancePhase({ setup, onLaunch }: { setup: Setup; onLaunch: () => void }) {
  return (
    <Step
      chip="Optional · Business Profile & Compliance"
      title="Complete your business profile"
      sub="Finalize your contact details, address, tax compliance, and payment settlement to launch your workspace."
      launch={setup.launch}
      buttons={
        <>
          <Btn tone="ghost" onClick={() => setup.goBack()}>
            ← Back to Setup
          </Btn>
          <NextButton busy={setup.launch === "running"} onClick={onLaunch}>
            Launch Your Workspace
          </NextButton>
        </>
      }
    >
      <ContactFields {...setup} />
      <TaxFields {...setup} />
      <Branding {...setup} />
      <Payments {...setup} />
      <StartChoices {...setup} />
    </Step>
  );
}

function Branding({ state, updateState, converting, unreadable, choosePicture }: Setup) {
  const tile = (picture: Picture, none: string, upload: string) => ({
    image: state[picture],
    icon: <span className="small text-center">{none}</span>,
    chooseText: converting === picture ? "Reading…" : state[picture] ? "Change" : upload,
    removeText: "Remove",
    busy: converting === picture,
    error: unreadable === picture && "This file could not be read. Choose another picture.",
    onChoose: (file: File) => void choosePicture(picture, file),
    onRemove: () => updateState({ [picture]: "" }),
  });
  return (
    <FormField label="Branding & Verification (Optional)">
      <div className="grid grid-cols-2 gap-3">
        <PictureTile
          caption="Business Logo"
          hint="Prints at the top of bills & invoices"
          {...tile("logo", "No logo selected", "Upload Logo")}
        />
        <PictureTile
          caption="Authorised Signature"
          hint="Prints only when uploaded — never drawn"
          {...tile("signatureImage", "No signature uploaded", "Upload Sign")}
        />
      </div>
    </FormField>
  );
}

function Payments({ state, updateState }: Entries) {
  const t = useT();
  const { hasUpi, name } = countryProfile(state.country);
  if (!hasUpi)
    return (
      <InfoNote>
        Bank wire and card payments in {name} are noted in ₹ for now, not in {state.currency}. A payment QR needs UPI.
      </InfoNote>
    );
  return (
    <FormField
      label="Instant UPI Payment QR (India)"
      hint={`${APP_NAME} generates dynamic QR codes on thermal bills & PDF invoices so customers can pay directly with PhonePe, Google Pay, or Paytm.`}
    >
      <div className="wiz-pair">
        <TextInput
          aria-label={t("sal_upi_id")}
          maxLength={LONGEST_UPI_ID}
          placeholder="UPI ID (e.g. yourshop@bank)"
          autoCapitalize="none"
          spellCheck={false}
          value={state.upiId}
          onChange={(upiId) => updateState({ upiId })}
        />
        <TextInput
          aria-label="Payee Account Name"
          placeholder="Payee Account Name (e.g. Asha Stores)"
          value={state.upiName}
          onChange={(upiName) => updateState({ upiName })}
        />
      </div>
    </FormField>
  );
}

function StartChoices({ state, updateState }: Entries) {
  const option = (field: "isMultiBranch" | "loadSampleData", value: boolean) => ({
    isChosen: state[field] === value,
    onChoose: () => updateState({ [field]: value }),
  });
  return (
    <>
      <FormField label="Location & Outlets">
        <div className="wiz-pair">
          <OptionCard
            title="Single Location"
            text="One store, workshop, or main office"
            {...option("isMultiBranch", false)}
          />
          <OptionCard
            title="Multiple Outlets / Branches"
            text="Multi-warehouse, campuses, or chain"
            {...option("isMultiBranch", true)}
          />
        </div>
      </FormField>
      {businessType(state.operatingScale).hasSample && (
        <FormField label="Starter Workspace Mode">
          <div className="wiz-pair">
            <OptionCard
              title={
                <>
                  Explore with Sample Data <Badge tone="blue">Recommended for first-timers</Badge>
                </>
              }
              text="Pre-fills realistic items to test immediately"
              {...option("loadSampleData", true)}
            />
            <OptionCard
              title="Fresh Empty Slate"
              text="Zero dummy data, start real operations right away"
              {...option("loadSampleData", false)}
            />
          </div>
        </FormField>
      )}
    </>
  );
}
