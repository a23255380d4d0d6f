import type { ReactNode } from "react";

interface PageHeadProps {
  title: ReactNode;
  sub?: ReactNode;
  action?: ReactNode;
}

/** The heading of a page; its actions stand to the right, on a phone below unless they are short. */
export function PageHead({ title, sub, action }: PageHeadProps) {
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
