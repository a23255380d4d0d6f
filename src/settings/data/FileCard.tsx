import { Database, Download, RefreshCw } from "lucide-react";
import { type ChangeEvent, useState } from "react";
import { IS_HATU } from "@/base/config";
import { sayFileFailed } from "@/documents/share/shareFile";
import { WorkbookButton } from "@/documents/xlsx/WorkbookButton";
import { Btn } from "@/kit/Btn";
import { inSlices } from "@/platform/inSlices";
import { platform, useBiz } from "@/store/useBiz";
import type { Said } from "../shared/OutcomeNote";
import { SecretDialog } from "../shared/SecretDialog";
import { SettingCard } from "../shared/SettingCard";
import { DemoRow } from "./DemoRow";
import { allTimeReport, backupFile } from "./exports";

/** So long the words "Saving encrypted…" stay at least, in milliseconds. */
const READ_TIME = 600;

/** Takes the business off the device as a file, and brings one back. */
export function FileCard({ sub }: { sub: string }) {
  const [said, setSaid] = useState<Said | null>(null);
  const [isExporting, setExporting] = useState(false);
  const [isImporting, setImporting] = useState(false);
  /** A folder backup that waits for the secret it was made under. */
  const [sealed, setSealed] = useState<{ file: File; error?: string } | null>(null);

  async function exportFile() {
    if (isExporting) return;
    setExporting(true);
    try {
      const { business, businesses } = useBiz.getState();
      const file = await inSlices(backupFile(useBiz.getState()));
      platform.files.download(file.name, file);
      if (businesses.length > 1)
        setSaid({ tone: "plain", text: `This file holds only ${business.name || "this business"}.` });
    } catch {
      sayFileFailed();
    }
    setExporting(false);
  }

  async function importFile(file: File, secret?: string) {
    if (isImporting) return;
    setImporting(true);
    let read: Promise<unknown> | undefined;
    const stayOpen = platform.page.askBeforeLeaving();
    const onReplaced = () => {
      setSealed(null);
      setSaid({ tone: "plain", text: "Backup imported. Saving encrypted…" });
      read = new Promise((resolve) => setTimeout(resolve, READ_TIME));
    };
    const done = await useBiz
      .getState()
      .importBackup(file, { secret, onReplaced })
      .catch(() => ({ ok: false, error: "Could not read that file.", needsSecret: undefined }) as const);
    stayOpen();
    await read;
    setImporting(false);
    setSealed(!done.ok && done.needsSecret ? { file, error: done.error } : null);
    if (done.ok) setSaid({ tone: "ok", text: "Backup imported successfully." });
    else if (done.error && !done.needsSecret) setSaid({ tone: "bad", text: done.error });
  }

  function pick({ target }: ChangeEvent<HTMLInputElement>) {
    const file = target.files?.[0];
    // So that the same file can be picked again.
    target.value = "";
    if (file) void importFile(file);
  }

  return (
    <SettingCard icon={<Database />} title="Data freedom" said={said}>
      <p className="small">{sub}</p>
      <div className="flex flex-wrap gap-2 max-sm:*:grow">
        <Btn icon={<Download />} busy={isExporting} onClick={() => void exportFile()}>
          Export file
        </Btn>
        <WorkbookButton write={({ exportReport }) => exportReport(allTimeReport(useBiz.getState()))}>
          Export Excel
        </WorkbookButton>
        <label className="btn btn-ghost" aria-busy={isImporting}>
          <RefreshCw className={isImporting ? "spin" : undefined} />
          Import file
          <input type="file" className="sr" accept=".json" disabled={isImporting} onChange={pick} />
        </label>
      </div>
      {!IS_HATU && <DemoRow />}
      {sealed && (
        <SecretDialog
          error={sealed.error}
          busy={isImporting}
          onOpen={(secret) => void importFile(sealed.file, secret)}
          onClose={() => setSealed(null)}
        />
      )}
    </SettingCard>
  );
}
