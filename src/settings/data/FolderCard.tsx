import { FolderOpen, Save } from "lucide-react";
import { useEffect, useState } from "react";
import { APP_SLUG } from "@/base/config";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { WarnNote } from "@/kit/Note";
import { Switch } from "@/kit/Switch";
import { platform } from "@/store/useBiz";
import { folderSupported } from "@/vault/shared/backupFolder";
import { backUpNow, chooseFolder, lookAtFolder, setAutoBackup, useBackupFolder } from "../shared/backupFolder";
import type { Said } from "../shared/OutcomeNote";
import { SettingCard } from "../shared/SettingCard";
import { localTime } from "./localTime";

const HEAD = { icon: <FolderOpen />, title: "PC folder auto-backup" };

const TROUBLE = {
  permission:
    'The browser needs your permission again, so nothing is written into this folder. "Backup now" asks for it.',
  failure: "The last backup could not be written. Is the folder still there, and is there room on the disk?",
};

/** The folder of this computer into which backups are written, or why there can be none. */
export function FolderCard() {
  if (folderSupported(platform)) return <ChosenFolder />;
  return (
    <SettingCard {...HEAD}>
      <p className="small">
        Not available here: only Chrome and Edge on a computer can write into a folder. Use Export file below.
      </p>
    </SettingCard>
  );
}

function ChosenFolder() {
  const { folder, auto, last } = useBackupFolder();
  const [work, setWork] = useState<"choose" | "backup" | null>(null);
  const [said, setSaid] = useState<Said | null>(null);
  useEffect(() => void lookAtFolder(), []);

  async function run(what: "choose" | "backup") {
    setSaid(null);
    setWork(what);
    setSaid(await (what === "choose" ? chooseFolder() : backUpNow()));
    setWork(null);
  }

  const trouble = auto && folder?.trouble;
  return (
    <SettingCard
      {...HEAD}
      badge={folder && auto && <Badge tone={trouble ? "amber" : "green"}>{trouble ? "PAUSED" : "ON"}</Badge>}
      action={<Switch label="Auto folder backup" on={auto} onChange={setAutoBackup} />}
      said={said}
    >
      <p className="small">
        Pick a folder — about a minute after every save, a backup will be written to{" "}
        <b>{`${APP_SLUG}/<Shop>/backup-<date>.json`}</b> on its own (the last 10 are kept). Your data stays on your PC
        even if the server is down.
      </p>
      <p className="wrap-anywhere">
        {folder
          ? `Folder: ${folder.name}/${APP_SLUG}${last ? ` · last ${localTime(last)}` : ""}`
          : "No folder chosen yet."}
      </p>
      {trouble && <WarnNote>{TROUBLE[trouble]}</WarnNote>}
      <div className="flex flex-wrap gap-2 max-sm:*:grow">
        <Btn tone="ghost" icon={<FolderOpen />} disabled={work !== null} onClick={() => void run("choose")}>
          {folder ? "Change folder" : "Choose folder"}
        </Btn>
        {folder && (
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
