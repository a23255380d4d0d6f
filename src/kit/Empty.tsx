import type { ReactNode } from "react";

/** What an empty list shows: what it will hold, and what to do next. */
export function Empty({
  icon,
  title,
  sub,
  action,
}: {
  icon?: ReactNode;
  title: ReactNode;
  sub?: ReactNode;
  action?: ReactNode;
}) {
  return (
    <div className="empty">
      {icon}
      <b>{title}</b>
      {sub && <p>{sub}</p>}
      {action}
    </div>
  );
}
