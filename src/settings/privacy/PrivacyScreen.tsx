import { ShieldCheck, Trash2 } from "lucide-react";
import { type ReactNode, useState } from "react";
import { Btn } from "@/kit/Btn";
import { Switch } from "@/kit/Switch";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { SectionShell } from "../shared/SectionShell";
import { SettingCard } from "../shared/SettingCard";
import { type Flow, PrivacyDialog } from "./PrivacyDialog";

/** The page /settings/privacy: sharing nothing more with the cloud. */
export function PrivacyScreen() {
  const t = useT();
  const cloudOff = useBiz((state) => state.cloudOff);
  const setCloudOff = useBiz((state) => state.setCloudOff);
  const [flow, setFlow] = useState<Flow | null>(null);

  return (
    <SectionShell
      title={t("pr_privacy")}
      sub="Everything lives encrypted on this device. These switches are for when you don't want anything shared at all."
    >
      <SettingCard
        icon={<ShieldCheck />}
        title="Your data · privacy"
        sub="Both switches need your PIN and a confirmation, so nobody can change them by picking up your phone."
      >
        <Setting
          title={t("pr_stop_sync")}
          sub={cloudOff ? "Sync is off — nothing leaves this device." : t("pr_pause_all")}
        >
          <Switch
            label={t("pr_cloud_sync")}
            on={!cloudOff}
            onChange={(on) => (on ? setCloudOff(false) : setFlow("stop"))}
          />
        </Setting>
        <Setting title={t("pr_delete_cloud")} sub="Erase every backup of yours on our server. Device data stays.">
          <Btn tone="danger" icon={<Trash2 />} onClick={() => setFlow("delete")}>
            {t("delete")}
          </Btn>
        </Setting>
      </SettingCard>
      {flow && <PrivacyDialog flow={flow} onClose={() => setFlow(null)} />}
    </SectionShell>
  );
}

function Setting({ title, sub, children }: { title: string; sub: string; children: ReactNode }) {
  return (
    <div className="grid grid-cols-[1fr_auto] items-center gap-3 border-t pt-4">
      <div>
        <h3 className="font-semibold">{title}</h3>
        <p className="small">{sub}</p>
      </div>
      {children}
    </div>
  );
}
