import { Lock } from "lucide-react";
import { useEffect, useRef, useState } from "react";
import { Link, Navigate, useLocation } from "react-router";
import { Btn } from "@/kit/Btn";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { LogOutDialog } from "../frame/LogOutDialog";
import type { NavItem } from "@/navigation/navItem";
import { navItems } from "@/navigation/navItems";
import { mayOpen, ROUTE_PERMS } from "@/navigation/routePermissions";

/**
 * Stands in place of a page that the owner has not opened to this staff member. At the start of a login it leads on to
 * the first one that is open.
 */
export function NoAccess({ isStart, isAskedFor }: { isStart: boolean; isAskedFor: boolean }) {
  const t = useT();
  const business = useBiz((state) => state.business);
  const session = useBiz((state) => state.session);
  // Whoever may not open the first page either would only be refused again.
  const wayOn = mayOpen(session, "/") ? undefined : navItems(business, session, t).menu[0];
  return isStart && wayOn ? <Navigate to={wayOn.href} replace /> : <Refusal wayOn={wayOn} isAttempt={isAskedFor} />;
}

/** Says so, and notes an attempt in the log. */
function Refusal({ wayOn, isAttempt }: { wayOn?: NavItem; isAttempt: boolean }) {
  const t = useT();
  const { pathname, key } = useLocation();
  const [isLeaving, setIsLeaving] = useState(false);
  const logged = useRef("");

  useEffect(() => {
    // Each opening has a key of its own; drawing the page again is no new attempt.
    const opening = `${key} ${pathname}`;
    if (!isAttempt || logged.current === opening) return;
    logged.current = opening;
    logRefusal(pathname);
  }, [key, pathname, isAttempt]);

  return (
    <main className="grid min-h-dvh place-items-center p-6">
      <div className="grid max-w-sm justify-items-center gap-3 text-center">
        <span className="grid size-14 place-items-center rounded-full bg-soft-2 text-ink-2">
          <Lock />
        </span>
        <h1 className="text-xl">{t("st_no_access")}</h1>
        <p className="text-muted">
          The owner has not given you permission for this section. Please ask the owner to enable it.
        </p>
        <div className="actions mt-3">
          <Btn tone="ghost" onClick={() => setIsLeaving(true)}>
            {t("mo_logout")}
          </Btn>
          <Link className="btn" to={wayOn?.href ?? "/"}>
            {wayOn?.label ?? t("home")}
          </Link>
        </div>
      </div>
      <LogOutDialog open={isLeaving} onClose={() => setIsLeaving(false)} />
    </main>
  );
}

function logRefusal(path: string) {
  const { session, addAuditLog } = useBiz.getState();
  if (session?.kind !== "staff") return;
  try {
    addAuditLog({
      action: "security.permission_denied",
      module: "security",
      entityType: "route",
      entityId: path,
      summary: `Staff member "${session.name}" denied access to ${path}`,
      outcome: "denied",
      failureReason: `Missing required permission "${ROUTE_PERMS[path] || "owner"}"`,
    });
  } catch {
    // The page stays closed all the same.
  }
}
