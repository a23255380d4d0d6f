import { ChevronLeft } from "lucide-react";
import type { ReactNode } from "react";
import { Link } from "react-router";
import { cn } from "@/base/classNames";
import { PageHead } from "@/kit/PageHead";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { autoSaved } from "./lastSave";
import { OwnerOnly } from "./OwnerOnly";
import { useProfileRegistration } from "./useProfileRegistration";

interface SectionShellProps {
  title: string;
  sub?: string;
  tone?: "plain" | "danger";
  /** It needs the whole window; otherwise it is one column, narrow enough to read. */
  isWide?: boolean;
  children: ReactNode;
}

/** The frame of one section of the settings. */
export function SectionShell({ title, sub, tone = "plain", isWide, children }: SectionShellProps) {
  const t = useT();
  const lastSaved = useBiz((state) => state.lastSaved);
  useProfileRegistration();
  return (
    <div className={cn("grid grid-cols-1 gap-[inherit]", !isWide && "max-w-3xl")}>
      <div className="grid justify-items-start gap-2">
        <Link className="btn btn-quiet -ms-2" to="/settings">
          <ChevronLeft />
          {t("st_title")}
        </Link>
        <PageHead title={tone === "danger" ? <span className="neg">{title}</span> : title} sub={sub} />
      </div>
      <OwnerOnly>{children}</OwnerOnly>
      <p className="small text-center">{lastSaved ? autoSaved(lastSaved) : t("st_autosave")}</p>
    </div>
  );
}
