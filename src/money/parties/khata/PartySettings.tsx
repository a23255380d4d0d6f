/*
 * Edits a party's salesman, route, visit day and terms of sale, with no common save button. The
 * selects save on change, while the route and the figures keep a draft until blur, Enter or a
 * chosen suggestion. A saved draft is dropped, and the field shows the party from the store again.
 * An emptied or unset value goes to save as undefined, which removes it from the record.
 */
import { type SyntheticEvent, useMemo, useState } from "react";
import { WEEKDAYS } from "@/base/dates";
import { dotted } from "@/base/dotted";
import { isUnreadable, numberOf, type Typed } from "@/base/figures";
import { inr, round2 } from "@/base/money";
import { tierName } from "@/billing/shared/buyerPrices";
import { Field } from "@/kit/Field";
import { Fold } from "@/kit/Fold";
import { FormGrid } from "@/kit/Form";
import { NumberField } from "@/kit/NumberInput";
import { Select } from "@/kit/Select";
import { SuggestField } from "@/kit/Suggestions";
import { toast } from "@/kit/Toaster";
import { useT } from "@/language/useT";
import { sumPaid } from "@/store/parties/dues";
import type { Contact } from "@/store/records/parties";
import { useBiz } from "@/store/useBiz";

const PRICE_TIERS = ["retail", "wholesale", "distributor"] as const;
const TIERS = PRICE_TIERS.map((value) => ({ value, label: tierName(value) }));
/**
 * Select values are text, so a weekday is held as its index in WEEKDAYS, and the blank one means
 * no day. Index 0 is a real day, which is why the code below tests for "" and uses ?? rather than
 * a truth test.
 */
const DAYS = [{ value: "", label: "Not set" }, ...WEEKDAYS.map((label, day) => ({ value: String(day), label }))];

/**
 * The keys are field names of Contact: FigureField reads and saves the party by them, and spreads
 * the entry into NumberField as its props.
 */
const FIGURES = {
  creditLimit: { label: "Credit limit (₹)", placeholder: "No limit" },
  creditDays: { label: "Credit days", placeholder: "e.g. 30", whole: true },
  extraDiscount: {
    label: "Extra discount (%)",
    placeholder: "e.g. 2",
    "aria-label": "Extra discount percent on every item",
  },
  openingBalance: { label: "Opening balance (old khata ₹)", placeholder: "0" },
};

/** A field named without a value is removed. */
const save = (party: Contact, patch: Partial<Contact>) => useBiz.getState().crmUpdate("contacts", party.id, patch);

/** Who visits a party and on what terms it buys. Each field saves by itself. */
export function PartySettings({ party, isScoped }: { party: Contact; isScoped: boolean }) {
  const t = useT();
  const staff = useBiz((state) => state.staff);
  const salesman = staff.find((member) => member.id === party.salesmanId);
  // A salesman who is no longer active stays in the choices of a party that still has him.
  // Otherwise the select would hold a value without an option.
  const salesmen = staff.filter((member) => member.status === "active" || member === salesman);

  // An unset visit day looks up index -1, which gives undefined and so no weekday in the title.
  return (
    <>
      <Fold
        onToggle={bringIntoView}
        title={dotted(["Salesman & route", salesman?.name, party.beat, WEEKDAYS[party.visitDay ?? -1]])}
      >
        <FormGrid columns={3} onPhone={1}>
          <Field label="Salesman">
            <Select
              disabled={isScoped}
              options={[
                { value: "", label: t("as_m_none") },
                ...salesmen.map(({ id, name }) => ({ value: id, label: name })),
              ]}
              value={salesman?.id ?? ""}
              onChange={(id) => save(party, { salesmanId: id || undefined })}
            />
          </Field>
          <BeatField party={party} />
          <Field label="Visit day">
            <Select
              options={DAYS}
              value={String(party.visitDay ?? "")}
              onChange={(day) => save(party, { visitDay: day === "" ? undefined : Number(day) })}
            />
          </Field>
          <p className="hint span-all">
            The party shows on that day's route in Orders. A staff login with parties set here sees only its own
            parties.
          </p>
        </FormGrid>
      </Fold>
      <Fold onToggle={bringIntoView} title="Rates, discount, credit limit and opening balance">
        <FormGrid columns={3}>
          <Field label="Rate list">
            <Select
              options={TIERS}
              value={party.priceTier ?? "retail"}
              onChange={(priceTier) => save(party, { priceTier })}
            />
          </Field>
          <FigureField party={party} name="creditLimit" />
          <FigureField party={party} name="creditDays" />
          <FigureField party={party} name="extraDiscount" />
          <FigureField party={party} name="openingBalance" className="span-long" />
        </FormGrid>
      </Fold>
    </>
  );
}

/** Under a long ledger, the fields open below the edge of the dialog. */
function bringIntoView({ currentTarget: fold }: SyntheticEvent<HTMLDetailsElement>) {
  // The toggle event comes on closing too, when nothing needs to move. With "nearest", a fold
  // already in full view stays where it is.
  if (fold.open) fold.scrollIntoView({ block: "nearest" });
}

/**
 * Suggests the routes that other parties already have, yet takes a new one as typed. While typed
 * is undefined the field shows the stored route, and no suggestion is marked at the start, so
 * Enter alone changes nothing.
 */
function BeatField({ party }: { party: Contact }) {
  const contacts = useBiz((state) => state.contacts);
  // Missing and blank routes become an empty array, which flatMap drops. The set joins exact
  // repeats; spellings that differ in case remain separate entries.
  const beats = useMemo(() => [...new Set(contacts.flatMap(({ beat }) => beat?.trim() || []))], [contacts]);
  const [typed, setTyped] = useState<string>();
  const text = typed ?? party.beat ?? "";
  const wanted = text.trim().toLowerCase();
  // Typed in full, it is the first of the list, so that Enter takes no longer one.
  const named =
    typed && (beats.find((beat) => beat === text.trim()) ?? beats.find((beat) => beat.toLowerCase() === wanted));
  // The text itself and the full match are left out, as the latter is put in front. Typing
  // "station road" gives "Station Road" first and "Station Road East" after it.
  const others = beats.filter((beat) => beat !== text && beat !== named && beat.toLowerCase().includes(wanted));
  // Serves both blur and a chosen suggestion. Dropping the draft afterwards makes the field follow
  // the store again.
  function keep(beat: string) {
    save(party, { beat: beat.trim() || undefined });
    setTyped(undefined);
  }

  return (
    <SuggestField
      label="Beat / route"
      placeholder="e.g. Station Road"
      value={text}
      onChange={setTyped}
      onBlur={() => keep(text)}
      entries={(named ? [named, ...others] : others).slice(0, 8)}
      startAt={typed?.trim() ? 0 : -1}
      keyOf={String}
      onChoose={keep}
    >
      {(beat) => beat}
    </SuggestField>
  );
}

function FigureField({ party, name, className }: { party: Contact; name: keyof typeof FIGURES; className?: string }) {
  // While nothing is typed, the field follows the store.
  const [typed, setTyped] = useState<{ value: Typed }>();
  // The draft is wrapped in an object so that a cleared field still counts as typed and does not
  // spring back to the stored figure.
  const value = typed ? typed.value : party[name];
  // An unreadable entry stays in the field to be mended. Otherwise the draft is dropped before the
  // checks, so a refused opening balance gives way to the stored one. Enter followed by blur runs
  // this twice; the second run finds no draft and saves the stored figure again.
  function keep() {
    if (isUnreadable(value)) return;
    setTyped(undefined);
    const figure = name === "extraDiscount" ? numberOf(value) : round2(numberOf(value));
    // What was paid beyond the opening balance would count in the ledger, and not in the due.
    const paid = sumPaid(party.openingPayments);
    // With ₹300 already paid, 299 is refused and 300 is accepted. An untouched field skips this
    // check, so merely leaving it raises no message.
    if (typed && name === "openingBalance" && figure < paid) {
      toast(`The opening balance cannot be less than the ${inr(paid)} already paid on it.`, "err");
      return;
    }
    // A discount is kept between 0 and 100, both excluded: 2 stays, 100 is removed. For the other
    // figures just 0 is removed, so a credit limit of 0 becomes no limit.
    const counts = name === "extraDiscount" ? figure > 0 && figure < 100 : figure !== 0;
    save(party, { [name]: counts ? figure : undefined });
  }

  return (
    <NumberField
      {...FIGURES[name]}
      className={className}
      value={value}
      onChange={(next) => setTyped({ value: next })}
      onBlur={keep}
      onKeyDown={({ key }) => key === "Enter" && keep()}
    />
  );
}
