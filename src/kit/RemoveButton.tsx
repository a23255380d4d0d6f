import { Trash2 } from "lucide-react";
import { useState } from "react";
import { useT } from "@/language/useT";
import { Btn, type BtnProps } from "./Btn";
import { ConfirmDialog } from "./ConfirmDialog";

interface RemoveButtonProps extends Pick<BtnProps, "tone" | "className" | "children"> {
  label: string;
  /** What is asked first. Without it, a press removes at once. */
  question?: string;
  onRemove: () => void;
}

/** The bin at the end of a line, which asks first where something would be lost. */
export function RemoveButton({ label, question, onRemove, children = <Trash2 />, ...look }: RemoveButtonProps) {
  const t = useT();
  const [isAsking, setAsking] = useState(false);
  return (
    <>
      <Btn
        tone="quiet"
        title={label}
        aria-label={label}
        onClick={() => (question ? setAsking(true) : onRemove())}
        {...look}
      >
        {children}
      </Btn>
      {isAsking && (
        <ConfirmDialog
          open
          danger
          title={question}
          confirmLabel={t("st_remove")}
          onClose={() => setAsking(false)}
          onConfirm={() => {
            setAsking(false);
            onRemove();
          }}
        />
      )}
    </>
  );
}
