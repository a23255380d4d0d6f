import type { ReactNode } from "react";
import { Card } from "@/kit/Card";

/** A titled sheet of an analysis. It holds a list, or the sentence that says why there is none. */
export function Sheet({ title, none, children }: { title: string; none?: string; children: ReactNode }) {
  return (
    <Card as="section" pad="none" className="min-w-0">
      <h2 className="cap px-(--card-pad) pt-4 pb-1">{title}</h2>
      {children || <p className="muted px-(--card-pad) pb-4">{none}</p>}
    </Card>
  );
}
