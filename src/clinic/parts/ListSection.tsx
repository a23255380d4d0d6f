import type { ComponentProps, ReactNode } from "react";
import { SectionHead } from "@/kit/Card";

/** The list of a page under its heading: its tools, its chips, its records. */
export function ListSection({ children, ...head }: ComponentProps<typeof SectionHead> & { children: ReactNode }) {
  return (
    <section className="min-w-0">
      <SectionHead {...head} />
      <div className="grid grid-cols-1 gap-3">{children}</div>
    </section>
  );
}
