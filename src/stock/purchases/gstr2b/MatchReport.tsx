import { Download } from "lucide-react";
import { useMemo, useState } from "react";
import { monthLabel } from "@/base/dates";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Chip, ChipStrip } from "@/kit/Chip";
import { Empty } from "@/kit/Empty";
import { PageList } from "@/kit/PageList";
import { Figures, Stat } from "@/kit/Stat";
import { platform, useBiz } from "@/store/useBiz";
import { bookDocs } from "./bookDocs";
import { matchGstr2b, matchSummary } from "./matchGstr2b";
import { MatchRow } from "./MatchRow";
import { matchCsv } from "./matchTexts";
import type { Gstr2bFile } from "./parseGstr2b";
import { useGstinLinks } from "./useGstinLinks";

const VIEWS = ["Needs a look", "Matched", "All"] as const;
const keyOf = (line: { key: string }) => line.key;

/** A file against the books as they are now: the figures, then each document. */
export function MatchReport({ file }: { file: Gstr2bFile }) {
  const business = useBiz((state) => state.business);
  const purchaseBills = useBiz((state) => state.purchaseBills);
  const debitNotes = useBiz((state) => state.debitNotes);
  const suppliers = useBiz((state) => state.suppliers);
  const assets = useBiz((state) => state.assets);
  const links = useGstinLinks();
  const [view, setView] = useState<(typeof VIEWS)[number]>("Needs a look");

  const { results, lines, itc2b, itcBooks, atRisk, counts } = useMemo(() => {
    const books = bookDocs({ business, purchaseBills, debitNotes, suppliers, assets });
    const results = matchGstr2b(file, books);
    const all = results.map((result, place) => ({ result, key: String(place) }));
    const lines = {
      "Needs a look": all.filter(({ result }) => result.status !== "match"),
      Matched: all.filter(({ result }) => result.status === "match"),
      All: all,
    };
    return { results, lines, ...matchSummary(results, books, file.period) };
  }, [file, business, purchaseBills, debitNotes, suppliers, assets]);

  const download = () =>
    platform.files.download(`gstr2b-match-${file.period}.csv`, matchCsv(results, file.period, business.gstin));
  const nothing = view === "Needs a look" ? "Nothing to look at. Every bill matches the 2B." : "Nothing here.";

  return (
    <>
      <Figures className="max-sm:*:last:col-span-2">
        <Stat label="ITC in 2B" value={inr(itc2b)} sub={monthLabel(file.period)} tone="pos" />
        <Stat label="ITC in books" value={inr(itcBooks)} sub="Bills of the month" />
        <Stat
          label="At risk"
          value={inr(atRisk)}
          sub={`${counts.onlyBooks + counts.noGstin} bills`}
          tone={atRisk > 0 ? "neg" : "ink"}
        />
      </Figures>
      <div className="flex min-w-0 flex-wrap items-center justify-between gap-2">
        <ChipStrip>
          {VIEWS.map((name) => (
            <Chip key={name} active={view === name} onClick={() => setView(name)}>
              {name} · {lines[name].length}
            </Chip>
          ))}
        </ChipStrip>
        <Btn tone="ghost" className="max-sm:w-full" onClick={download}>
          <Download />
          CSV for CA
        </Btn>
      </div>
      <PageList items={lines[view]} keyOf={keyOf} label={view} empty={<Empty title={nothing} />} rowHeights={[143, 87]}>
        {({ result }) => <MatchRow result={result} links={links} />}
      </PageList>
    </>
  );
}
