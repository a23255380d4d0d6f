import { ChevronRight } from "lucide-react";
import type { ReactNode } from "react";
import { Count } from "@/kit/Badge";
import { Card } from "@/kit/Card";
import { PermittedLink } from "@/navigation/PermittedLink";

interface HomeCardProps {
  title: string;
  /** Stands beside the title, unless it is 0. */
  count?: number;
  urgent?: boolean;
  /** The screen that has all of it. */
  more?: { label: string; to: string };
  /** "none" for rows, which reach from edge to edge. */
  pad?: "none" | "md";
  className?: string;
  children: ReactNode;
}

/** A sheet of the home page. */
export function HomeCard({ title, count = 0, urgent, more, children, ...card }: HomeCardProps) {
  return (
    <Card as="section" aria-label={title} {...card}>
      <div className="head">
        <h2 className="title">{title}</h2>
        {count > 0 && <Count urgent={urgent}>{count}</Count>}
        {more && (
          <PermittedLink className="more whitespace-nowrap" to={more.to}>
            {more.label}
            <ChevronRight />
          </PermittedLink>
        )}
      </div>
      {children}
    </Card>
  );
}

/** What a sheet says in place of its list. */
export function Nothing({ children }: { children: ReactNode }) {
  return <div className="home-nothing">{children}</div>;
}
