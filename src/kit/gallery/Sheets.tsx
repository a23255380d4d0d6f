import { CloudCheck, Plus, ReceiptIndianRupee, RefreshCw, WifiOff } from "lucide-react";
import { Avatar } from "../Avatar";
import { Badge, Count } from "../Badge";
import { Btn } from "../Btn";
import { Card, SectionHead } from "../Card";
import { Empty } from "../Empty";
import { Fold } from "../Fold";
import { KhataTable } from "../KhataTable";
import { Ledger, Meter, Sums } from "../Ledger";
import { Money } from "../Money";
import { ErrorNote, InfoNote, WarnNote } from "../Note";
import { Row } from "../Row";
import { Skeleton } from "../Skeleton";
import { Figures, Stat } from "../Stat";
import { VirtualList } from "../VirtualList";
import { Line, Section } from "./Section";
import type { Samples } from "./samples";

const BILLS = Array.from({ length: 10_000 }, (_, at) => ({ id: `INV-${String(10_000 - at).padStart(5, "0")}`, at }));
const ACCOUNT = BILLS.map(({ id, at }) => ({
  date: "2026-07-17",
  ...(at % 2 ? { ref: "UPI", debit: 0, credit: 2000 } : { ref: id, debit: 2150, credit: 0 }),
  balance: Math.floor(at / 2) * 150 + (at % 2 ? 150 : 2150),
}));

/** Facts, figures and lists. */
export function Sheets({ say }: { say: Samples }) {
  return (
    <>
      <Section title="Badges and notes" sub="A badge states a fact. A note explains or warns; only an error is bold.">
        <Line name="Badge, Count">
          <Badge>{say.archived}</Badge>
          <Badge tone="green">{say.inStock}</Badge>
          <Badge tone="red">{say.outOfStock}</Badge>
          <Badge tone="amber">{say.lowStock}</Badge>
          <Badge tone="blue">B2B</Badge>
          <Badge tone="gold">{say.udhar}</Badge>
          <Count>5</Count>
          <Count urgent>3</Count>
        </Line>
        <Line name="sync">
          <span className="sync">
            <CloudCheck />
            Synced
          </span>
          <span className="sync muted">
            <RefreshCw />
            Syncing…
          </span>
          <span className="sync warn">
            <WifiOff />
            Offline · 4 waiting
          </span>
        </Line>
        <div className="grid items-start gap-3 sm:grid-cols-3">
          <InfoNote>{say.dueNote}</InfoNote>
          <WarnNote>{say.limitNote}</WarnNote>
          <ErrorNote onRetry={() => {}}>{say.storageNote}</ErrorNote>
        </div>
      </Section>

      <Section
        title="Figures"
        sub="Figures of one page share one sheet with rules between them. A single one may be boxed."
      >
        <Figures>
          <Stat label={say.stockAtCost} value="₹18,42,610" sub={say.items} />
          <Stat label={say.profit} value="₹61,480" sub={say.profitSub} tone="pos" />
          <Stat label={say.loss} value="₹4,210" sub={say.lossSub} tone="neg" />
          <Stat label={say.toCollect} value="₹3,12,940" sub={say.toCollectSub} tone="gold" />
        </Figures>
        <div className="grid items-start gap-3 sm:grid-cols-3">
          <Card>
            <Sums
              lines={[
                [say.taxable, "₹40,883.64"],
                ["CGST", "₹1,246.83"],
                ["SGST", "₹1,246.83"],
              ]}
              total={[say.total, <Money key="total" value={43377.3} size="lg" />]}
            />
          </Card>
          <Stat boxed label={say.lowStock} value="7" sub={say.items} tone="amber" />
          <div className="grid gap-2.5">
            <Meter label={say.inStock} share={0.64} />
            <Meter label={say.toCollect} share={0.8} tone="gold" />
            <Meter label={say.lowStock} share={0.06} tone="neg" />
          </div>
        </div>
      </Section>

      <Section title="Rows and tables" sub="A row is one thing you can open. A table is for comparing figures.">
        <div className="grid items-start gap-3 sm:grid-cols-2">
          <Card as="ul" pad="none" className="rows">
            <li>
              <Row
                as="button"
                start={<Avatar name={say.party} />}
                title={say.party}
                sub="SO-0087 · 16 Jul 2026"
                end={<Money value={24150} />}
              />
            </li>
            <li>
              <Row
                as="button"
                className="is-hover"
                start={<Avatar name={say.otherParty} />}
                title={say.otherParty}
                sub="Hover"
                end={<Money value={-36900} invade />}
              />
            </li>
            <li>
              <Row
                as="button"
                className="is-focus"
                start={<Avatar name={say.thirdParty} />}
                title={say.thirdParty}
                sub="Focus"
                end={<span className="muted">{say.settled}</span>}
              />
            </li>
          </Card>
          <Card pad="none">
            <Ledger
              label={say.party}
              columns={[
                { label: say.date },
                { label: say.entry },
                { label: say.paid, figure: true },
                { label: say.balance, figure: true },
              ]}
            >
              {[
                ["9 Jun", "INV-0346", "", "₹31,800"],
                ["24 Jun", "CN-0031", "₹1,700", "₹30,100"],
                ["30 Jun", "UPI", "₹2,000", "₹28,100"],
              ].map(([date, entry, paid, balance]) => (
                <tr key={entry}>
                  <td>{date}</td>
                  <td>{entry}</td>
                  <td className="n pos">{paid}</td>
                  <td className="n">
                    <b>{balance}</b>
                  </td>
                </tr>
              ))}
            </Ledger>
          </Card>
        </div>
      </Section>

      <Section
        title="Empty and loading"
        sub="An empty screen says what to do next. A skeleton has the shape of what comes."
      >
        <div className="grid items-start gap-3 sm:grid-cols-2">
          <Empty
            icon={<ReceiptIndianRupee />}
            title={say.noInvoices}
            sub={say.noInvoicesSub}
            action={
              <Btn>
                <Plus />
                {say.newInvoice}
              </Btn>
            }
          />
          <Card aria-busy="true" className="grid gap-3">
            <Skeleton className="h-3 w-1/3" />
            <Skeleton className="mb-2 h-7 w-1/2" />
            <Skeleton className="h-3.5 w-11/12" />
            <Skeleton className="h-3.5 w-3/4" />
            <Skeleton className="h-3.5 w-5/6" />
          </Card>
        </div>
      </Section>

      <Section title="Long lists" sub="Ten thousand lines; only those in view are drawn.">
        <Fold title="VirtualList, in a Fold">
          <Card pad="none" className="mt-3">
            <SectionHead title={say.invoices} sub={say.invoicesSub} />
            <VirtualList items={BILLS} keyOf={(bill) => bill.id} label={say.invoices}>
              {(bill) => <Row title={bill.id} sub={say.party} end={<Money value={1000 + bill.at * 7} />} />}
            </VirtualList>
          </Card>
        </Fold>
        <Card pad="none">
          <KhataTable label={say.otherParty} rows={ACCOUNT} />
        </Card>
      </Section>
    </>
  );
}
