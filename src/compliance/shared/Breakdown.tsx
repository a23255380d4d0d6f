import { Card, SectionHead } from "@/kit/Card";
import { chartColor } from "@/kit/charts/chartColor";
import { Donut } from "@/kit/charts/Donut";

interface BreakdownProps {
  /** Stands above the name. */
  title?: string;
  name: string;
  amounts: readonly { label: string; value: number; color?: string }[];
  /** Is said when there are no amounts. */
  empty: string;
}

/** A sheet that shows how some money divides. */
export function Breakdown({ title, name, amounts, empty }: BreakdownProps) {
  const slices = amounts.map((amount, place) => ({ color: chartColor(place), ...amount }));
  return (
    <Card as="section">
      <SectionHead title={title ?? name} sub={title && name} />
      {slices.length === 0 ? <p className="muted">{empty}</p> : <Donut name={name} slices={slices} />}
    </Card>
  );
}
