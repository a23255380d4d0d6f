import { Info, TriangleAlert } from "lucide-react";
import type { ReactNode } from "react";
import { cn } from "@/base/classNames";
import { useFirstT } from "@/language/useFirstT";

/** Explains something. */
export function InfoNote({ children, className }: { children: ReactNode; className?: string }) {
  return (
    <div className={cn("note", className)}>
      <Info />
      <div>{children}</div>
    </div>
  );
}

/** Warns before something that may still be done. */
export function WarnNote({ children, className }: { children: ReactNode; className?: string }) {
  return (
    <div className={cn("note note-warn", className)}>
      <TriangleAlert />
      <div>{children}</div>
    </div>
  );
}

/** Says what went wrong, and offers to try again. */
export function ErrorNote({
  children,
  onRetry,
  className,
}: {
  children: ReactNode;
  onRetry?: () => void;
  className?: string;
}) {
  const t = useFirstT();
  return (
    <div className={cn("note note-error", className)} role="alert">
      <Info />
      <div>
        {children}
        {onRetry && (
          <button type="button" onClick={onRetry}>
            {t("ds_retry")}
          </button>
        )}
      </div>
    </div>
  );
}
