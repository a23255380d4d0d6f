import type { ReactNode } from "react";

interface CardHeadProps {
  icon: ReactNode;
  title: ReactNode;
  sub?: ReactNode;
  /** Stands at the end, on a phone below: a badge, a button. */
  children?: ReactNode;
}

/** The top of a card of the settings: what it is about. */
export function CardHead({ icon, title, sub, children }: CardHeadProps) {
  return (
    <header className="flex flex-wrap items-start gap-3">
      <span className="avatar">{icon}</span>
      <div className="min-w-0 flex-1 basis-48">
        <h2 className="title">{title}</h2>
        {sub && <p className="small">{sub}</p>}
      </div>
      {children}
    </header>
  );
}
