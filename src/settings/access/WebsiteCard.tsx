import { Globe, Plus, Upload } from "lucide-react";
import { WEBSITE_KEY_PREFIX } from "@/base/config";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { HelpTip } from "@/kit/HelpTip";
import { InfoNote } from "@/kit/Note";
import { TextField } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { SettingCard } from "../shared/SettingCard";
import { website } from "../shared/website";
import { NO_WEBSITE } from "../shared/websiteClient";
import { KeyRows } from "./KeyRows";
import { NewKeyDialog } from "./NewKeyDialog";
import { useWebsiteLink } from "./useWebsiteLink";

const TIP = {
  text: "Create a key, copy it once, and paste it into your website's Ravel Kit settings. The key only unlocks this business — never your data.",
  hi: "एक key बनाएं, कॉपी करें और वेबसाइट के Ravel Kit सेटिंग्स में पेस्ट करें। यह सिर्फ इसी बिज़नेस के लिए काम करेगी।",
};

/** The keys that link the shop's website with this business. */
export function WebsiteCard({ bizId }: { bizId: string }) {
  const t = useT();
  const link = useWebsiteLink(bizId);
  const { isLinked, busy, said, typedKey } = link;
  const isOff = busy || !website.configured;

  return (
    <SettingCard
      icon={<Globe />}
      said={said}
      title={t("or_connection")}
      badge={<Badge tone={isLinked ? "green" : "gray"}>{isLinked ? t("mail_linked") : "NOT LINKED"}</Badge>}
      sub={
        <>
          Connect the website built for you: orders, feedback and leads from the site show up in this app, and your
          products and offers go live on the site. <HelpTip {...TIP} />
        </>
      }
    >
      <form
        className="max-w-xl"
        onSubmit={(event) => {
          event.preventDefault();
          void link.adoptTyped();
        }}
      >
        <TextField
          label="Already have a key?"
          aria-label="Connection key"
          className="[&_input]:font-mono"
          placeholder={`${WEBSITE_KEY_PREFIX}…`}
          autoComplete="off"
          autoCapitalize="none"
          spellCheck={false}
          value={typedKey}
          onChange={link.setTypedKey}
          action={
            <Btn type="submit" tone="ghost" className="shrink-0" disabled={isOff || !typedKey.trim()}>
              Use key
            </Btn>
          }
        />
      </form>
      {website.configured ? (
        <KeyRows list={link.list} busy={busy} onAsk={link.askForList} onRevoke={(key) => void link.revoke(key)} />
      ) : (
        <InfoNote>{NO_WEBSITE}</InfoNote>
      )}
      <div className="flex flex-wrap gap-2 max-sm:flex-col">
        <Btn disabled={isOff} onClick={() => void link.create()}>
          <Plus />
          Create connection key
        </Btn>
        <Btn tone="ghost" disabled={isOff || !isLinked} onClick={() => void link.publish()}>
          <Upload />
          Publish catalog
        </Btn>
        {isLinked && (
          <Btn tone="ghost" disabled={busy} onClick={link.forget}>
            Forget key on this device
          </Btn>
        )}
      </div>
      {link.newKey && <NewKeyDialog fullKey={link.newKey} onClose={link.closeNewKey} />}
    </SettingCard>
  );
}
