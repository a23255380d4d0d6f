/*
 * Collects the details of a business in one state object and saves them in two places. Submitting
 * trims and checks the texts, writes the profile for the account, then fills the open business in
 * the store and calls onDone. A text returned on the way tells why the attempt stopped.
 */
import { type ComponentProps, useState } from "react";
import { cleanPhone } from "@/base/phones";
import { Btn } from "@/kit/Btn";
import { Field, fieldCls } from "@/kit/Field";
import { useT } from "@/language/useT";
import { platform, useBiz } from "@/store/useBiz";
import type { User } from "../account/signInFlow";
import { DoorCard, DoorForm, ErrorLine } from "../DoorParts";
import { useAttempt } from "../useAttempt";
import { restSaveProfile } from "./saveProfile";

/** Asks a new owner once for the details of his business, for his account and for the open business. */
export function DetailsForm({ uid, name: ownName, email, onDone }: User & { onDone: () => void }) {
  const t = useT();
  // The owner's name starts as the one on the account; the email is not asked for and comes
  // straight from the props.
  const [typed, setTyped] = useState({ name: "", owner: ownName, address: "", phone: "", upiId: "" });
  const { isBusy, error, run } = useAttempt(t("on_save_fail"));

  const save = () =>
    run(async () => {
      // Trimmed here and not while typing, since a name needs spaces between its words. " A "
      // becomes "A", one character long, and is refused.
      const [name, owner, address] = [typed.name.trim(), typed.owner.trim(), typed.address.trim()];
      if (name.length < 2) return t("on_biz_name_req");
      if (owner.length < 2) return t("on_owner_req");
      const contact = { address, phone: typed.phone, email: email.trim(), upiId: typed.upiId };
      const updatedAt = new Date().toISOString();
      // Comes before the store: when it rejects, the open business stays unchanged and onDone is
      // not called.
      await restSaveProfile(platform, { uid }, { ownerName: owner, businessName: name, ...contact, updatedAt });
      useBiz.getState().setBusiness({ name, owner, ...contact, upiName: name });
      onDone();
      // The empty text stands for success, where the checks above return their message.
      return "";
    });

  // Ties an input to one key of typed. clean runs on each change, so the state holds only cleaned
  // text; by default it changes nothing. more is spread last and would override value or onChange
  // if it held them.
  const field = (
    key: keyof typeof typed,
    label: string,
    more?: ComponentProps<"input">,
    clean = (text: string) => text,
  ) => (
    <Field label={label}>
      <input
        className={fieldCls}
        value={typed[key]}
        onChange={(event) => setTyped({ ...typed, [key]: clean(event.target.value) })}
        {...more}
      />
    </Field>
  );

  return (
    <DoorCard
      title={
        <>
          Your <span className="text-accent">business</span> details
        </>
      }
      sub={t("au_once")}
    >
      <DoorForm onSubmit={save}>
        {field("name", t("au_brand"), { placeholder: "Navrangi Traders" })}
        {field("owner", t("au_owner"))}
        {field("address", t("au_addr"), { placeholder: t("au_addr_ph") })}
        {field("phone", "Phone", { placeholder: t("au_mobile_ph"), inputMode: "numeric" }, cleanPhone)}
        {field("upiId", t("au_upi"), { placeholder: "shop@upi" }, (text) => text.trim())}
        <ErrorLine>{error}</ErrorLine>
        <Btn type="submit" className="btn-big btn-wide" disabled={isBusy}>
          {isBusy ? "Saving…" : t("on_continue")}
        </Btn>
      </DoorForm>
    </DoorCard>
  );
}
