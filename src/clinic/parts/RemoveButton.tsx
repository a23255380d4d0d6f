import { Trash2 } from "lucide-react";
import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { ConfirmDialog } from "@/kit/ConfirmDialog";

interface RemoveButtonProps {
  label: string;
  question: string;
  onRemove: () => void;
}

/** The bin at the end of a line, which asks first. */
export function RemoveButton({ label, question, onRemove }: RemoveButtonProps) {
  const [isAsking, setAsking] = useState(false);
  return (
    <>
      <Btn tone="quiet" title={label} aria-label={label} onClick={() => setAsking(true)}>
        <Trash2 />
      </Btn>
      {isAsking && (
        <ConfirmDialog
          open
          danger
          title={question}
          confirmLabel="Remove"
          onClose={() => setAsking(false)}
          onConfirm={onRemove}
        />
      )}
    </>
  );
}
