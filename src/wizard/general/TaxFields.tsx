import { PressChoice } from "@/kit/Choice";
import { InfoNote } from "@/kit/Note";
import { TextField } from "@/kit/TextField";
import { gstinChecksum, showGstOnDocs } from "@/store/gst/gst";
import { countryProfile, isIndia } from "./countries";
import { type Entries, hasTaxNumber } from "./state";

const GST_STATUSES = [
  { value: "registered", label: "Yes, registered", sub: "I have a GSTIN" },
  { value: "unregistered", label: "Not registered", sub: "No GST charged" },
  { value: "composition", label: "Composition", sub: "Bill of supply" },
  { value: "unsure", label: "Not sure", sub: "Decide in Settings" },
] as const;

const GST_NOTES = {
  unregistered: (
    <>
      Your bills will print as a normal <b>invoice</b> — no GST is charged and no GSTIN is shown. If you register later,
      change this in Settings → Business and new bills switch to tax invoices automatically.
    </>
  ),
  composition: (
    <>
      Your bills will print as a <b>bill of supply</b> with the composition note — GST is not collected separately.
      Change this in Settings → Business if your scheme changes.
    </>
  ),
  unsure: (
    <>
      No problem — you can start now and confirm later in <b>Settings → Business</b>. Tax configuration stays marked
      pending until you do.
    </>
  ),
};

const OFFLINE_CHECK = ". Format is checked offline — verify on the government record before relying on it.";
const NEEDED_FOR_BILLS = "You can go on without it, but no invoice can be made until it is in Settings → Business.";
const DOUBTFUL_GSTIN =
  "This GSTIN does not look right (15 characters, last one is a check digit). One wrong letter puts every bill in the wrong state.";

/** How the business stands with its country's tax. A doubtful GSTIN is pointed out, never refused. */
export function TaxFields({ state, updateState }: Entries) {
  const { taxType, taxLabel, taxPlaceholder, taxHelp } = countryProfile(state.country);
  const hasGst = taxType === "GST";
  const inIndia = isIndia(state.country);
  const help = inIndia ? taxHelp + OFFLINE_CHECK : taxHelp;
  const holdsBills = !state.taxId.trim() && showGstOnDocs({ gstStatus: state.gstStatus });
  return (
    <>
      {hasGst && (
        <PressChoice
          className="wiz-four"
          label="Is your business registered under GST?"
          options={GST_STATUSES}
          value={state.gstStatus}
          onChange={(gstStatus) => updateState({ gstStatus })}
        />
      )}
      {hasTaxNumber(state) && (
        <TextField
          label={taxLabel}
          placeholder={taxPlaceholder}
          hint={
            <>
              {help}
              {holdsBills && <b className="mt-1 block">{NEEDED_FOR_BILLS}</b>}
            </>
          }
          error={inIndia && state.taxId.trim() !== "" && !gstinChecksum(state.taxId) && DOUBTFUL_GSTIN}
          value={state.taxId}
          clean={(text) => text.toUpperCase()}
          onChange={(taxId) => updateState({ taxId })}
          autoCapitalize="characters"
          autoComplete="off"
          spellCheck={false}
        />
      )}
      {state.gstStatus === "registered" ? (
        <TextField
          label="Registered Legal Name (Optional)"
          placeholder="Legal name on GST certificate (if different from trade name)"
          hint="If your registered entity name (e.g. Pvt Ltd / LLP) is different from your shop/trade name."
          value={state.legalName}
          onChange={(legalName) => updateState({ legalName })}
        />
      ) : (
        hasGst && <InfoNote>{GST_NOTES[state.gstStatus]}</InfoNote>
      )}
    </>
  );
}
