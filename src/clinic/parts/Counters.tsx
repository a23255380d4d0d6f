import { Figures, Stat, type StatProps } from "@/kit/Stat";

type Counter = readonly [label: string, value: string | number, sub: string, tone?: StatProps["tone"] | false];

/** The figures at the top of a page, each with its name and its reason. */
export function Counters({ of }: { of: readonly Counter[] }) {
  return (
    <Figures>
      {of.map(([label, value, sub, tone]) => (
        <Stat key={label} label={label} value={value.toLocaleString("en-IN")} sub={sub} tone={tone || "ink"} />
      ))}
    </Figures>
  );
}
