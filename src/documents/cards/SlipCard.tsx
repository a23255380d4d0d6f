import { DashedRule, Heading, type Pair, Pairs, Paper } from "./cardParts";

interface SlipCardProps {
  name: string;
  /** In words: "July 2026". */
  month: string;
  rows: readonly Pair[];
  businessName: string;
}

/** A salary slip as one picture. */
export function SlipCard({ name, month, rows, businessName }: SlipCardProps) {
  return (
    <Paper width={340} margin={20}>
      <Heading name={businessName} size={18}>
        <div style={{ fontWeight: 700 }}>Salary Slip · {month}</div>
        <div style={{ fontSize: 13 }}>{name}</div>
      </Heading>
      <DashedRule />
      <Pairs rows={rows} long="label" bold />
    </Paper>
  );
}
