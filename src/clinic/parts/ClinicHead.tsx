import type { ReactNode } from "react";
import { Badge } from "@/kit/Badge";

interface ClinicHeadProps {
  title: string;
  /** Says that the desk is at work. */
  badge: string;
  sub: ReactNode;
  action?: ReactNode;
}

/** The heading of a clinic's page: a `PageHead` with a badge beside the title, and room for long buttons. */
export function ClinicHead({ title, badge, sub, action }: ClinicHeadProps) {
  return (
    <header className="pagehead">
      <div className="basis-96">
        <div className="flex flex-wrap items-center gap-x-2">
          <h1 className="wrap-anywhere">{title}</h1>
          <Badge tone="green">
            <i className="size-1.5 rounded-full bg-current" />
            {badge}
          </Badge>
        </div>
        <p>{sub}</p>
      </div>
      {action && <div className="actions flex-wrap">{action}</div>}
    </header>
  );
}
