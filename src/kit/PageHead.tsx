import type { ReactNode } from "react";

/** The heading of a page; its actions stand to the right, on a phone below. */
export function PageHead({ title, sub, action }: { title: ReactNode; sub?: ReactNode; action?: ReactNode }) {
  return (
    <header className="pagehead">
      <div>
        <h1>{title}</h1>
        {sub && <p>{sub}</p>}
      </div>
      {action && <div className="actions">{action}</div>}
    </header>
  );
}
