import { ReceiptIndianRupee } from "lucide-react";
import { useRef, useState } from "react";
import { ErrorNote } from "@/kit/Note";
import { UploadCard } from "@/kit/UploadCard";
import { useBiz } from "@/store/useBiz";
import { gstinOf } from "./bookDocs";
import { MatchReport } from "./MatchReport";
import { type Gstr2bFile, PORTAL, readGstr2b } from "./parseGstr2b";

/** Checks the purchases against what the suppliers filed. Nothing of the file is stored. */
export function Gstr2bMatch() {
  const ours = useBiz((state) => gstinOf(state.business));
  const [picked, setPicked] = useState<{ file: Gstr2bFile; turn: number }>();
  const turns = useRef(0);
  const file = picked?.file;

  async function pick(chosen: File) {
    const turn = ++turns.current;
    const read = await readGstr2b(chosen);
    if (turn === turns.current) setPicked({ file: read, turn });
  }

  return (
    <>
      <UploadCard
        icon={<ReceiptIndianRupee />}
        title="GSTR-2B from the GST portal"
        help={`${PORTAL} > Returns > GSTR-2B > pick the month > Download JSON. Upload the zip or the JSON inside it.`}
        label={file ? "Another file" : "Upload 2B"}
        accept=".json,.zip,application/json,application/zip"
        // The page's filled button is the one for a new bill.
        tone="ghost"
        onPick={(chosen) => void pick(chosen)}
      >
        {file?.error && <ErrorNote>{file.error}</ErrorNote>}
        {file?.gstin && ours && gstinOf(file) !== ours && (
          <ErrorNote>
            This 2B is for GSTIN {file.gstin}, but this business is {ours}. Check you picked the right file.
          </ErrorNote>
        )}
      </UploadCard>
      {picked && !picked.file.error && <MatchReport key={picked.turn} file={picked.file} />}
    </>
  );
}
