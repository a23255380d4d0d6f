import { Lock } from "lucide-react";
import type { ReactNode } from "react";
import { Link } from "react-router";
import { Empty } from "@/kit/Empty";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";

/** Shows its content to the owner, and to staff a notice in its place. */
export function OwnerOnly({ children }: { children: ReactNode }) {
  const t = useT();
  const isStaff = useBiz((state) => state.session?.kind === "staff");
  if (!isStaff) return children;
  return (
    <Empty
      icon={<Lock />}
      title={t("st_no_access")}
      sub={t("st_owner_only")}
      action={
        <Link className="btn" to="/">
          Back to home
        </Link>
      }
    />
  );
}
