import { Mail } from "lucide-react";
import { useEffect, useState } from "react";
import { WEBSITE_BASE } from "@/base/config";
import { Badge } from "@/kit/Badge";
import { FormGrid } from "@/kit/Form";
import { InfoNote } from "@/kit/Note";
import { useT } from "@/language/useT";
import { mailStatus, type MailStatus, ownMailbox } from "@/platform/email";
import { platform, useBiz } from "@/store/useBiz";
import { SettingCard } from "../shared/SettingCard";
import { noBlanks } from "./bankList";
import { ProfileField } from "./ProfileField";

const PASSWORD_SHAPE = "xxxx xxxx xxxx xxxx";

const GUIDE = {
  "Create a Gmail":
    "Go to accounts.google.com → Create account → For work, and pick an address named after your shop. Free, 2 minutes.",
  "Turn on display name":
    "Gmail Settings (gear) → See all settings → Accounts → 'Send mail as' → your Shop Name, so mails show the brand, not just the address.",
  "Paste it above":
    "Put that address in the Business email field. Customer replies to Ravelkit mails will land in that inbox.",
};

/** How a shop gets a mailbox in its own name. */
export function MailGuideCard() {
  return (
    <SettingCard
      icon={<Mail />}
      title="Get a professional business email"
      sub={
        <>
          Customers trust <b>yourshopname@gmail.com</b> more than personal IDs — and replies land here, not with us.
        </>
      }
    >
      <ol className="profile-steps">
        {Object.entries(GUIDE).map(([title, text]) => (
          <li key={title}>
            <b>{title}</b>
            <p className="small">{text}</p>
          </li>
        ))}
      </ol>
    </SettingCard>
  );
}

/** Whether the server sends mail, and the owner's own mailbox for custom mails. */
export function MailSendingCard() {
  const t = useT();
  const [status, setStatus] = useState<MailStatus | null>(null);
  useEffect(() => void mailStatus(platform.network).then(setStatus), []);

  const sub = status?.configured && (
    <>
      Reminders, slips and invoices email straight from <b>{status.from}</b>. Gmail allows ~500 emails/day — plenty for
      reminders and notifications.
    </>
  );
  return (
    <SettingCard
      icon={<Mail />}
      title="Business email sending"
      badge={status && (status.configured ? <Badge tone="green">ON · {status.from}</Badge> : <Badge>OFF</Badge>)}
      sub={status ? sub : t("upd_checking_now")}
    >
      {status?.configured === false && <ServerSteps />}
      {!WEBSITE_BASE && (
        <InfoNote>No website service is set up for this app, so mails open in your own mail app.</InfoNote>
      )}
      <OwnMailbox />
    </SettingCard>
  );
}

function ServerSteps() {
  return (
    <ol className="profile-steps">
      <li>
        Open the Google account settings of the mailbox that the server sends from → Security → turn on{" "}
        <b>2-Step Verification</b>.
      </li>
      <li>
        Search “App passwords” → create one named <b>Ravelkit</b> → copy the 16-letter code.
      </li>
      <li>
        Add two entries to the project's <code>.env.local</code>:
        <code className="small block">GMAIL_USER=yourshopname@gmail.com</code>
        <code className="small block">GMAIL_APP_PASSWORD={PASSWORD_SHAPE}</code>
      </li>
      <li>Restart the app. This card will flip to ON.</li>
    </ol>
  );
}

function OwnMailbox() {
  const t = useT();
  const isLinked = useBiz((state) => ownMailbox(state.business) !== null);
  return (
    <div className="grid gap-3 border-t pt-4">
      <div>
        <h3 className="flex items-center gap-2 font-semibold">
          {t("mail_own_title")} {isLinked && <Badge tone="green">{t("mail_linked")}</Badge>}
        </h3>
        <p className="small">{t("mail_own_sub")}</p>
      </div>
      <FormGrid onPhone={1}>
        <ProfileField
          field="smtpUser"
          label={t("mail_addr")}
          inputMode="email"
          autoCapitalize="none"
          autoComplete="off"
          placeholder="yourshopname@gmail.com"
          clean={(text) => text.trim()}
        />
        <ProfileField
          field="smtpPass"
          label={t("mail_apppass")}
          secret="hidden"
          placeholder={PASSWORD_SHAPE}
          clean={noBlanks}
        />
      </FormGrid>
      <p className="small">{t("mail_hint")}</p>
    </div>
  );
}
