import { FolderOpen, Save } from "lucide-react";
import { useEffect, useState } from "react";
import { APP_SLUG } from "@/base/config";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Switch } from "@/kit/Switch";
import { useT } from "@/language/useT";
import { platform, useBiz } from "@/store/useBiz";
import { folderName, folderPrefs, lastFolderBackup, pickFolder, setFolderPrefs } from "@/vault/shared/backupFolder";
import type { Said } from "../shared/OutcomeNote";
import { SettingCard } from "../shared/SettingCard";
import { localTime } from "./localTime";

/** The folder of this computer into which backups are written. */
export function FolderCard() {
  const t = useT();
  const [folder, setFolder] = useState<string | null>(null);
  const [auto, setAuto] = useState(() => folderPrefs(platform.storage).auto);
  const [last, setLast] = useState(() => lastFolderBackup(platform.storage));
  const [work, setWork] = useState<"choose" | "backup" | null>(null);
  const [said, setSaid] = useState<Said | null>(null);

  useEffect(() => {
    folderName(platform).then(setFolder, () => undefined);
  }, []);

  async function choose(): Promise<Said> {
    const name = await pickFolder(platform).catch(() => null);
    if (name === null) return { tone: "plain", text: "No folder was chosen." };
    setFolder(name);
    return { tone: "ok", text: `Folder set: ${name}/${APP_SLUG}` };
  }

  async function backUp(): Promise<Said> {
    const done = await useBiz
      .getState()
      .backUpToFolder()
      .catch(() => null);
    if (!done) return { tone: "bad", text: "Backup failed." };
    if (done.ok) return { tone: "ok", text: `Saved: ${done.path}` };
    return {
      tone: "bad",
      text: done.reason === "locked" ? t("st_open_first") : "Permission denied — choose the folder again.",
    };
  }

  async function run(what: "choose" | "backup") {
    setSaid(null);
    setWork(what);
    setSaid(await (what === "choose" ? choose() : backUp()));
    setLast(lastFolderBackup(platform.storage));
    setWork(null);
  }

  function flip(on: boolean) {
    setAuto(on);
    setFolderPrefs(platform.storage, { auto: on });
  }

  return (
    <SettingCard
      icon={<FolderOpen />}
      title="PC folder auto-backup"
      badge={folder !== null && <Badge tone="green">ON</Badge>}
      action={<Switch label="Auto folder backup" on={auto} onChange={flip} />}
      said={said}
    >
      <p className="small">
        Pick a folder — about a minute after every save, a backup will be written to{" "}
        <b>{`${APP_SLUG}/<Shop>/backup-<date>.json`}</b> on its own (the last 10 are kept). Your data stays on your PC
        even if the server is down.
      </p>
      <p className="wrap-anywhere">
        {folder === null
          ? "No folder chosen yet."
          : `Folder: ${folder}/${APP_SLUG}${last ? ` · last ${localTime(last)}` : ""}`}
      </p>
      <div className="flex flex-wrap gap-2 max-sm:*:grow">
        <Btn tone="ghost" icon={<FolderOpen />} disabled={work !== null} onClick={() => void run("choose")}>
          {folder === null ? "Choose folder" : "Change folder"}
        </Btn>
        {folder !== null && (
          <Btn
            tone="ghost"
            icon={<Save />}
            busy={work === "backup"}
            disabled={work !== null}
            onClick={() => void run("backup")}
          >
            Backup now
          </Btn>
        )}
      </div>
    </SettingCard>
  );
}
