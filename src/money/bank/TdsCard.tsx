import { fmtDate, todayISO } from "@/base/dates";
import type { TdsRow } from "@/compliance/shared/tds";
import { Badge } from "@/kit/Badge";
import { Card, SectionHead } from "@/kit/Card";
import { Money } from "@/kit/Money";
import { VirtualList } from "@/kit/VirtualList";
import type { TdsBand } from "./tdsYear";

interface TdsCardProps {
  title: string;
  lines: readonly (TdsBand | TdsRow)[];
  /** Stands below the lines. */
  note: string;
  /** Stands there when the year has none. */
  none: string;
}

const keyOf = (line: TdsBand | TdsRow) =>
  "title" in line ? line.title : `${line.date} ${line.section} ${line.partyId}`;

/** The TDS of one direction, under its quarters or months. */
export function TdsCard({ title, lines, note, none }: TdsCardProps) {
  return (
    <Card as="section" pad="none">
      <SectionHead title={title} />
      {lines.length > 0 && (
        <VirtualList items={lines} keyOf={keyOf} label={title} className="mt-1 border-y">
          {(line) => ("title" in line ? <Band {...line} /> : <Deduction {...line} />)}
        </VirtualList>
      )}
      <p className="row small">{lines.length > 0 ? note : none}</p>
    </Card>
  );
}

function Band({ title, depositBy }: TdsBand) {
  return (
    <div className="row min-h-0 flex-wrap justify-between gap-y-1 bg-soft">
      <h3 className="text-sm">{title}</h3>
      {depositBy && <Badge tone={depositBy < todayISO() ? "gray" : "amber"}>Deposit by {fmtDate(depositBy)}</Badge>}
    </div>
  );
}

function Deduction({ date, party, section, amount }: TdsRow) {
  return (
    <div className="row">
      <span className="grow wrap-anywhere">
        <b>{party}</b> <span className="muted">· {section}</span>
        <span className="small block">{fmtDate(date)}</span>
      </span>
      <Money value={amount} />
    </div>
  );
}
