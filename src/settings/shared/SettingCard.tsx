import { type ReactNode, useId } from "react";
import { Card } from "@/kit/Card";

interface SettingCardProps {
  title: ReactNode;
  /** Stands before the title. */
  icon?: ReactNode;
  /** Stands after it: how things are. */
  badge?: ReactNode;
  sub?: ReactNode;
  /** Stands at the right end of the heading. */
  action?: ReactNode;
  children: ReactNode;
}

/** One subject of a section, under its heading. */
export function SettingCard({ title, icon, badge, sub, action, children }: SettingCardProps) {
  const id = useId();
  return (
    <Card as="section" className="grid grid-cols-1 gap-4" aria-labelledby={id}>
      <header>
        <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <h2 id={id} className="title flex items-center gap-2">
            {icon}
            {title}
          </h2>
          {badge}
          {action && <span className="-my-2 ms-auto">{action}</span>}
        </div>
        {sub && <p className="small mt-1">{sub}</p>}
      </header>
      {children}
    </Card>
  );
}
