import { Cloud, Download, Upload } from "lucide-react";
import { useState } from "react";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { useT } from "@/language/useT";
import { platform, useBiz } from "@/store/useBiz";
import { folderSupported } from "@/vault/shared/backupFolder";
import { isLive } from "@/vault/shared/syncMarks";
import type { Said } from "../shared/OutcomeNote";
import { restart } from "../shared/restart";
import { SettingCard } from "../shared/SettingCard";
import { localTime } from "./localTime";

const HEAD = { icon: <Cloud />, title: "Secure cloud backup" };
const ALL_GOES = "Anything on this device that is not in the cloud copy will be gone.";
const UNSENT_STAYS = "The business is downloaded again. Changes that this device has not sent yet are kept and sent.";

/** The copy in the owner's cloud account, or why there is none. */
export function CloudCard() {
  const user = useBiz((state) => state.user);
  const { configured } = platform.signIn;
  if (configured && user) return <AccountCopy uid={user.uid} email={user.email} />;

  return (
    <SettingCard {...HEAD}>
      <p className="small">
        {configured
          ? "Sign in to back up to the cloud and use the same business on more than one device. Your data is locked with your PIN before it leaves."
          : `Cloud backup is not available in this build. Use ${folderSupported(platform) ? "PC folder backup or " : ""}Export file below.`}
      </p>
      {configured && (
        <Btn tone="ghost" className="justify-self-start" onClick={() => void restart()}>
          Sign in
        </Btn>
      )}
    </SettingCard>
  );
}

function AccountCopy({ uid, email }: { uid: string; email?: string | null }) {
  const t = useT();
  const lastSync = useBiz((state) => state.lastSync);
  const bizId = useBiz((state) => state.activeBizId);
  const [work, setWork] = useState<"backup" | "restore" | null>(null);
  const [said, setSaid] = useState<Said | null>(null);
  const [isAsking, setAsking] = useState(false);

  async function run(what: "backup" | "restore") {
    setAsking(false);
    setWork(what);
    setSaid(null);
    setSaid(await (what === "backup" ? backUp(uid) : restore(uid)));
    setWork(null);
  }

  return (
    <SettingCard {...HEAD} badge={<Badge tone="green">ON</Badge>} said={said}>
      <p className="small">
        Locked with your PIN on this device before it leaves, so nobody else can read it, not even us. Backs up on its
        own and keeps your other phones and computers on this account in step.
      </p>
      <p className="wrap-anywhere">
        {lastSync ? `Last backup: ${localTime(lastSync)}` : "Not backed up from this device yet."}
        {email && ` · ${email}`}
      </p>
      <div className="flex flex-wrap gap-2 max-sm:*:grow">
        <Btn
          tone="ghost"
          icon={<Upload />}
          busy={work === "backup"}
          disabled={work !== null}
          onClick={() => void run("backup")}
        >
          {work === "backup" ? "Backing up…" : "Back up now"}
        </Btn>
        <Btn
          tone="ghost"
          icon={<Download />}
          busy={work === "restore"}
          disabled={work !== null}
          onClick={() => setAsking(true)}
        >
          {work === "restore" ? "Restoring…" : "Restore from cloud"}
        </Btn>
      </div>
      <ConfirmDialog
        open={isAsking}
        onClose={() => setAsking(false)}
        onConfirm={() => void run("restore")}
        title="Replace this device's data with the cloud copy?"
        body={`${bizId && isLive(platform.storage, bizId) ? UNSENT_STAYS : ALL_GOES} Usually you do not need this: your devices sync on their own.`}
        confirmLabel={t("iv_restore")}
        danger
      />
    </SettingCard>
  );
}

async function backUp(uid: string): Promise<Said> {
  const { ok, error = "" } = await useBiz.getState().backupVaultCloud(uid);
  if (ok) return { tone: "ok", text: "Backed up. Your other devices get it within 2 minutes." };
  return { tone: "bad", text: `Backup failed: ${error}` };
}

async function restore(uid: string): Promise<Said> {
  const { ok, found, error = "" } = await useBiz.getState().restoreVaultCloud(uid);
  if (found === false) return { tone: "bad", text: "No cloud copy yet. Tap Back up now first." };
  return ok
    ? { tone: "ok", text: "Cloud copy loaded on this device." }
    : { tone: "bad", text: `Restore failed: ${error}` };
}
