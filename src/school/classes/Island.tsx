import type { ReactNode } from "react";
import { ListTools } from "@/kit/PageList";
import { SearchInput } from "@/kit/SearchInput";
import { Figures, Stat } from "@/kit/Stat";
import { useT } from "@/language/useT";

type Stats = readonly { label: string; value: number }[];

interface IslandProps {
  stats: Stats;
  query: string;
  setQuery: (query: string) => void;
  placeholder: string;
  /** Stands beside the search: the button that adds to the list. */
  children?: ReactNode;
}

/** The figures of a list, and its search. */
export function Island({ stats, query, setQuery, placeholder, children }: IslandProps) {
  const t = useT();
  return (
    <>
      <Counts stats={stats} />
      <ListTools>
        <SearchInput aria-label={t("search")} value={query} onChange={setQuery} placeholder={placeholder} />
        {children}
      </ListTools>
    </>
  );
}

/** Counts are short, so they share one line on a phone too. */
export function Counts({ stats }: { stats: Stats }) {
  return (
    <Figures className="auto-cols-fr grid-flow-col grid-cols-none">
      {stats.map(({ label, value }) => (
        <Stat key={label} label={label} value={value} />
      ))}
    </Figures>
  );
}
