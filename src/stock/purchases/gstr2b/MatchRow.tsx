import { Badge } from "@/kit/Badge";
import { Money } from "@/kit/Money";
import { RecordRow } from "@/kit/RecordRow";
import { useT } from "@/language/useT";
import { MATCH_STATUS, type MatchResult } from "./matchGstr2b";
import { matchAdvice, matchFacts } from "./matchTexts";
import { SupplierLink } from "./SupplierLink";
import type { GstinLinks } from "./useGstinLinks";

/** One document, how it compares, and what to do about it. */
export function MatchRow({ result, links }: { result: MatchResult; links: GstinLinks }) {
  const t = useT();
  const { status, doc, bill } = result;
  const { label, tone } = MATCH_STATUS[status];
  return (
    <RecordRow
      title={bill?.supplier || doc?.name || t("dt_supplier")}
      facts={matchFacts(result)}
      figure={
        <>
          <Money value={doc ? doc.value : bill.total} />
          <Badge tone={tone}>{label}</Badge>
        </>
      }
    >
      {status !== "match" && (
        <div className="flex flex-wrap items-center gap-2">
          <p className="flex-[1_1_20rem] text-sm wrap-anywhere text-ink-2">{matchAdvice(result)}</p>
          {status === "only2b" && links.canLink(doc.ctin) && (
            <SupplierLink key={doc.ctin} gstin={doc.ctin} links={links} />
          )}
        </div>
      )}
    </RecordRow>
  );
}
