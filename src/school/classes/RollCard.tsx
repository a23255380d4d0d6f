import { GraduationCap, Trash2 } from "lucide-react";
import { type ReactNode, useState } from "react";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { useT } from "@/language/useT";

/** The cards of classes or of sections. */
export function RollCards({ label, children }: { label: string; children: ReactNode }) {
  return (
    <ul aria-label={label} className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,18rem),1fr))] gap-3">
      {children}
    </ul>
  );
}

interface RollCardProps {
  name: string;
  /** Stands under the name, and is read out with it. */
  detail?: string;
  onOpen: () => void;
  onEdit: () => void;
  deleteLabel: string;
  deleteQuestion: string;
  onDelete: () => void;
  children: ReactNode;
}

/** A class or a section. A tap anywhere on it but its two buttons opens it. */
export function RollCard({ name, detail, deleteLabel, deleteQuestion, children, ...on }: RollCardProps) {
  const t = useT();
  const [isAsking, setAsking] = useState(false);
  return (
    <Card as="li" className="relative grid grid-cols-1 content-start gap-2 hover:border-accent">
      <div className="flex min-h-11 items-center gap-3">
        <span className="avatar">
          <GraduationCap className="i-s" />
        </span>
        <button
          type="button"
          className="min-w-0 grow text-start wrap-anywhere after:absolute after:inset-0"
          onClick={on.onOpen}
        >
          <b className="title line-clamp-4">{name}</b> {detail && <span className="small line-clamp-2">{detail}</span>}
        </button>
        <div className="relative -me-2 flex flex-none items-center">
          <Btn tone="quiet" onClick={on.onEdit}>
            {t("edit")}
          </Btn>
          <Btn tone="icon" aria-label={deleteLabel} onClick={() => setAsking(true)}>
            <Trash2 />
          </Btn>
        </div>
      </div>
      {children}
      {isAsking && (
        <ConfirmDialog
          open
          danger
          title={deleteQuestion}
          confirmLabel={deleteLabel}
          onClose={() => setAsking(false)}
          onConfirm={on.onDelete}
        />
      )}
    </Card>
  );
}
