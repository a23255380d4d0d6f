import { RefreshCw, Upload } from "lucide-react";
import { type ChangeEvent, type DragEvent, useState } from "react";
import { cn } from "@/base/classNames";
import { Badge } from "@/kit/Badge";
import { Card } from "@/kit/Card";
import { useT } from "@/language/useT";

const SOURCES = ["Excel", "CSV", "Tally", "Busy", "Marg", "Vyapar"];

/** Where a file is dropped or chosen. */
export function StartCard({ isReading, onFile }: { isReading?: boolean; onFile: (file: File) => void }) {
  const t = useT();
  const [isOver, setOver] = useState(false);

  const take = (files: FileList | null) => files?.[0] && onFile(files[0]);
  function hover(event: DragEvent) {
    event.preventDefault();
    setOver(true);
  }
  function leave({ currentTarget, relatedTarget }: DragEvent) {
    if (!currentTarget.contains(relatedTarget as Node | null)) setOver(false);
  }
  function drop(event: DragEvent) {
    event.preventDefault();
    setOver(false);
    take(event.dataTransfer.files);
  }
  function pick({ target }: ChangeEvent<HTMLInputElement>) {
    take(target.files);
    // The same file may be chosen again after it was mended.
    target.value = "";
  }

  return (
    <Card as="section" className="grid gap-3">
      <div
        className={cn(
          "grid justify-items-center gap-3 rounded-lg border-2 border-dashed px-4 py-6 text-center",
          isOver && "border-accent bg-soft",
        )}
        onDragOver={hover}
        onDragLeave={leave}
        onDrop={drop}
      >
        <div>
          <h2 className="title">{t(isOver ? "imp_drop_active" : "imp_drop_title")}</h2>
          <p className="small">{t("imp_drop_formats")}</p>
        </div>
        <p className="small flex w-40 items-center gap-2 before:grow before:border-t after:grow after:border-t">
          {t("imp_drop_or")}
        </p>
        <label className="btn" aria-busy={isReading}>
          {isReading ? <RefreshCw className="spin" /> : <Upload />}
          {t("imp_choose_file")}
          <input type="file" className="sr" accept=".xlsx,.xls,.csv,.tsv,.txt" onChange={pick} />
        </label>
        <p className="flex flex-wrap justify-center gap-1">
          {SOURCES.map((source) => (
            <Badge key={source}>{source}</Badge>
          ))}
        </p>
      </div>
      <div className="small grid gap-x-6 gap-y-2 sm:grid-cols-2">
        <p>{t("imp_tally_tip")}</p>
        <p>{t("imp_template_hint")}</p>
      </div>
    </Card>
  );
}
