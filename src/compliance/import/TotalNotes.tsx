import { WarnNote } from "@/kit/Note";

interface TotalNotesProps {
  /** What the books will lack of the file. */
  losses: string[];
  /** Totals that do not come out: the file was misread, or is wrong itself. */
  remarks: string[];
}

/** The money and the stock that may get lost on the way from the file into the books. */
export function TotalNotes({ losses, remarks }: TotalNotesProps) {
  if (losses.length + remarks.length === 0) return null;
  return (
    <WarnNote>
      {[...losses, ...remarks].map((line) => (
        <p key={line} className="wrap-anywhere">
          {line}
        </p>
      ))}
      {remarks.length > 0 && <p>Compare the columns with the file before you import.</p>}
    </WarnNote>
  );
}
