import type { ReactNode } from "react";

interface RecordRowProps {
  title: ReactNode;
  /** The second line: date, kind, how it was paid. */
  facts?: ReactNode;
  /** The amount, and below it what is due or returned. */
  figure?: ReactNode;
  /** One or two buttons that are icons alone; they stay beside the figure. */
  end?: ReactNode;
  /** Quiet buttons, any number: in the line where there is room, else below it. */
  actions?: ReactNode;
  /** More about it, over the whole width: its lines, its payments. */
  children?: ReactNode;
}

/** A bill, an order, a cheque in a list: who and how much at one glance, and all that can be done with it. */
export function RecordRow({ title, facts, figure, end, actions, children }: RecordRowProps) {
  return (
    <article className="record">
      <div>
        <div className="record-who">
          <h2>{title}</h2>
          {facts && <p>{facts}</p>}
        </div>
        {figure && <p className="record-sum">{figure}</p>}
        {end && <div className="record-end">{end}</div>}
        {children && <div className="record-more">{children}</div>}
        {actions && <RowActions>{actions}</RowActions>}
      </div>
    </article>
  );
}

/**
 * The actions of a row: quiet buttons with words, an icon alone only with an `aria-label`. What does not fit goes to
 * the next line; none is ever cut or hidden.
 */
export function RowActions({ children }: { children: ReactNode }) {
  return <div className="row-acts">{children}</div>;
}

/** Keeps the place of an action that this row lacks, so that the others stand in columns on a wide screen. */
export function ActionGap({ label }: { label: string }) {
  return <span className="btn btn-quiet row-gap" data-label={label} />;
}
