import { useMemo } from "react";
import { toast } from "@/kit/Toaster";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useToday } from "@/kit/useToday";
import { useBiz } from "@/store/useBiz";
import { FileCard } from "./FileCard";
import { buildImportBatch, type ImportMode } from "./plan/planImport";
import { PreviewCard } from "./PreviewCard";
import type { ImportActions, OpenFile } from "./useImport";
import { useShop } from "./useShop";

export interface FileViewProps {
  file: OpenFile;
  actions: ImportActions;
  mode: ImportMode;
  onMode: (mode: ImportMode) => void;
}

/** A file and how it is understood, beside what it would write. */
export function FileView(props: FileViewProps) {
  const { file, actions, mode } = props;
  const importBatch = useBiz((state) => state.importBatch);
  const { book, busy } = useBooking();
  const shop = useHeld(useShop(), busy);
  const today = useToday();
  const plan = useMemo(() => buildImportBatch(file, file.answers, mode, shop, today), [file, mode, shop, today]);
  const run = () =>
    book({
      write: () => importBatch(plan.batch),
      close: actions.drop,
      stored: () => toast(`Imported ${plan.batch.label}`),
    });

  return (
    <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
      <FileCard file={file} plan={plan} actions={actions} />
      <PreviewCard {...props} plan={plan} busy={busy} onImport={run} />
    </div>
  );
}
