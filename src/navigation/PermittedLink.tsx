import type { ComponentProps } from "react";
import { Link } from "react-router";
import { useBiz } from "@/store/useBiz";
import { mayOpen, ROUTE_PERMS } from "./routePermissions";
import { handOver } from "./useShortcut";

interface PermittedLinkProps extends ComponentProps<typeof Link> {
  to: string;
  /** What it says is worth reading without the page behind it. */
  keepsText?: boolean;
  /** The shortcut that the opened page answers at once: "New invoice" opens a new one. */
  starts?: string;
}

/** The sections of the settings open for everybody, and tell staff there that they are the owner's. */
function askedPage(to: string): string {
  const [page] = to.split(/[?#]/) as [string];
  return page.startsWith("/settings/") && !(page in ROUTE_PERMS) ? "/settings" : page;
}

/** A link that is none for staff who may not open its page: that would refuse them, and tell the owner. */
export function PermittedLink({ keepsText = false, starts, ...link }: PermittedLinkProps) {
  const isOpen = useBiz((state) => mayOpen(state.session, askedPage(link.to)));
  if (isOpen) return <Link {...(starts && { onClick: () => handOver(starts) })} {...link} />;
  return keepsText ? (
    <div className={link.className} title={link.title}>
      {link.children}
    </div>
  ) : null;
}
