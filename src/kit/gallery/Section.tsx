import type { ReactNode } from "react";

/** A part of the gallery: what it shows and when to use it. */
export function Section({ title, sub, children }: { title: string; sub: string; children: ReactNode }) {
  return (
    <section className="grid gap-4 border-t py-6 lg:grid-cols-[13rem_minmax(0,1fr)] lg:gap-8">
      <header>
        <h2 className="text-lg">{title}</h2>
        <p className="text-sm text-muted">{sub}</p>
      </header>
      <div className="grid min-w-0 gap-3">{children}</div>
    </section>
  );
}

/** An element's name in the code, and the element in all its states. */
export function Line({ name, children }: { name: string; children: ReactNode }) {
  return (
    <div className="grid items-center gap-x-4 gap-y-1 sm:grid-cols-[9rem_minmax(0,1fr)]">
      <code className="font-mono text-xs text-muted">{name}</code>
      <div className="flex min-w-0 flex-wrap items-center gap-x-3 gap-y-2">{children}</div>
    </div>
  );
}
