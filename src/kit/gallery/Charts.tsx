import { Card } from "../Card";
import { Area } from "../charts/Area";
import { Bars } from "../charts/Bars";
import { chartColor } from "../charts/chartColor";
import { Donut } from "../charts/Donut";
import { Rank } from "../charts/Rank";
import { Section } from "./Section";

const DAYS = ["Mon", "Tue", "Wed", "Thu", "Fri", "Sat", "Sun"];
const SOLD = [42_000, 58_500, 31_200, 76_400, 64_000, 91_800, 0];
const SPENT = [4000, 21_000, 2500, 6200, 3100, 12_400, 900];
const KINDS = Object.entries({
  Wages: 48_000,
  Rent: 30_000,
  Freight: 14_200,
  Power: 8600,
  Packing: 4100,
  Tea: 2900,
}).map(([label, value], place) => ({ label, value, color: chartColor(place) }));

export function Charts() {
  return (
    <Section title="Charts" sub="Point at them, tap them, or read them with the arrow keys.">
      <Card>
        <Area
          labels={DAYS}
          series={[
            { name: "Revenue", data: SOLD, color: chartColor(0) },
            { name: "Expenses", data: SPENT, color: chartColor(1) },
          ]}
        />
      </Card>
      <div className="grid gap-3 sm:grid-cols-2">
        <Card>
          <Bars name="Revenue" labels={DAYS} data={SOLD} />
        </Card>
        <Card>
          <Donut name="Expenses" slices={KINDS} />
        </Card>
        <Card>
          <Rank rows={KINDS.slice(0, 4).map((kind, place) => ({ ...kind, note: `${place + 2} bills` }))} />
        </Card>
        <Card className="grid gap-3">
          <Bars labels={DAYS} data={SOLD.slice(0, 1)} height={80} />
          <Donut slices={[]} size={80} />
        </Card>
      </div>
    </Section>
  );
}
