import type { ReactNode } from "react";

interface PageHeadProps {
  title: ReactNode;
  sub?: ReactNode;
  action?: ReactNode;
  /** A short title keeps its one button beside it on a phone too, which leaves the room to the list. */
  oneLine?: boolean;
}

/** The heading of a page; its actions stand to the right, on a phone below. */
export function PageHead({ title, sub, action, oneLine }: PageHeadProps) {
  return (
    <header className={oneLine ? "pagehead flex-nowrap" : "pagehead"}>
      <div>
        <h1>{title}</h1>
        {sub && <p>{sub}</p>}
      </div>
      {action && <div className={oneLine ? "actions w-auto" : "actions"}>{action}</div>}
    </header>
  );
}
