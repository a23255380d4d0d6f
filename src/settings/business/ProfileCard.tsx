import { Store } from "lucide-react";
import { asOptions } from "@/kit/asOptions";
import { PressChoice } from "@/kit/Choice";
import { Field } from "@/kit/Field";
import { FormGrid } from "@/kit/Form";
import { HelpTip } from "@/kit/HelpTip";
import { Select } from "@/kit/Select";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { SettingCard } from "../shared/SettingCard";
import { AddressFields } from "./AddressFields";
import { GstStatus } from "./GstStatus";
import { ProfileField } from "./ProfileField";

const DIAL_CODES = ["+91", "+1", "+44", "+971", "+966", "+974", "+965", "+968", "+65", "+60", "+61", "+977", "+880", "+94"]; // prettier-ignore

/** Who the business is, what it does, and how to reach it. Every change is stored by itself. */
export function ProfileCard() {
  const t = useT();
  const business = useBiz((state) => state.business);
  const setBusiness = useBiz((state) => state.setBusiness);

  return (
    <SettingCard icon={<Store />} title="Business profile">
      <FormGrid onPhone={1}>
        <PressChoice
          label={
            <>
              I sell
              <HelpTip
                text="Products = physical goods with stock. Services = work like salon, repair, bookings. Both = a mix. The app adapts itself."
                hi="Products = दुकान/स्टॉक वाला माल। Services = काम (सैलून, मरम्मत, बुकिंग)। दोनों = मिश्रण। ऐप अपने आप बदल जाएगी।"
              />
            </>
          }
          value={business.sells || "both"}
          onChange={(sells) => setBusiness({ sells })}
          options={[
            { value: "products", label: t("hero_products") },
            { value: "services", label: t("hero_services") },
            { value: "both", label: t("on_both") },
          ]}
        />
        <PressChoice
          label={
            <>
              I work
              <HelpTip
                text="Offline = physical shop. Online = Instagram/website. Update here if work changes."
                hi="Offline = भौतिक दुकान। Online = Instagram/वेबसाइट। काम बदले तो यहाँ अपडेट करें।"
              />
            </>
          }
          value={business.mode || "both"}
          onChange={(mode) => setBusiness({ mode })}
          options={[
            { value: "offline", label: "Offline" },
            { value: "online", label: t("on_online_shop") },
            { value: "both", label: t("on_both") },
          ]}
        />
        {/* A business without a name counts as not set up. */}
        <ProfileField
          field="name"
          required
          label={t("ob_biz_name")}
          placeholder="Sharma Traders"
          autoComplete="organization"
        />
        <ProfileField field="owner" label="Owner name" placeholder="Ramesh Sharma" autoComplete="name" />
        <GstStatus />
        <Field label={t("phone")}>
          <span className="profile-phone">
            <Select
              aria-label={t("au_country_code")}
              value={business.dialCode || "+91"}
              onChange={(dialCode) => setBusiness({ dialCode })}
              options={asOptions(DIAL_CODES)}
            />
            <ProfileField
              field="phone"
              label=""
              aria-label={t("phone")}
              placeholder={t("au_mobile")}
              autoComplete="tel-national"
            />
          </span>
        </Field>
        <ProfileField
          field="email"
          label="Business email (replies come here)"
          inputMode="email"
          placeholder="shop@example.com"
          autoComplete="email"
          autoCapitalize="none"
        />
        <ProfileField
          field="website"
          label="Website (optional)"
          className="span-all"
          inputMode="url"
          placeholder="www.example.com"
          autoComplete="url"
          autoCapitalize="none"
        />
        <AddressFields />
      </FormGrid>
    </SettingCard>
  );
}
