import { Download } from "lucide-react";
import { TAX_PORTALS } from "@/base/config";
import { Btn } from "@/kit/Btn";
import { WarnNote } from "@/kit/Note";
import { toast } from "@/kit/Toaster";
import type { ReportPeriod } from "@/store/sales/profitReport";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import { platform, useBiz } from "@/store/useBiz";
import { gstr1Json } from "../../shared/gstr1";
import { gstr1Csv, hsnCsv, tallyCsv } from "./gstCsv";
import { isWholeMonth, type GstSummary } from "./gstPeriod";
import { purchasesOf, tallyCounts, tallyXml } from "./tallyXml";

const SHOWN_WARNINGS = 12;

/** The last GSTR-1 file: its month, and what is to mend before it goes to the portal. */
export interface CheckedFile {
  label: string;
  warnings: string[];
}

interface GstDownloadsProps {
  period: ReportPeriod;
  summary: GstSummary;
  checked: CheckedFile;
  onChecked: (file: CheckedFile) => void;
}

/** The files of a period, and what to mend before GSTR-1 goes to the portal. Who files none gets those for Tally. */
export function GstDownloads({ period, summary, checked, onChecked }: GstDownloadsProps) {
  const { start, end, label } = period;
  const { warnings } = checked;
  const isMonth = isWholeMonth(period);
  const seesPurchases = useSeesCosts();
  const saveCsv = (name: string, text: string) =>
    platform.files.download(`${name}-${start}-to-${end}.csv`, text, "text/csv");

  function saveGstr1() {
    const books = useBiz.getState();
    const { invoices, creditNotes, business } = books;
    const { json, warnings: found } = gstr1Json(invoices, creditNotes, business, start.slice(0, 7), books);
    platform.files.download(
      `GSTR1_${business.gstin || "gstin"}_${json.fp}.json`,
      JSON.stringify(json),
      "application/json",
    );
    onChecked({ label, warnings: found });
    toast(
      found.length > 0
        ? `GSTR-1 JSON saved. ${found.length} thing(s) to check below.`
        : `GSTR-1 JSON saved. Upload it at ${TAX_PORTALS.gst} > GSTR-1 > Prepare offline.`,
    );
  }

  function saveTally() {
    const books = useBiz.getState();
    const { invoices, notes, counter } = summary;
    const purchases = purchasesOf(books, period);
    const xml = tallyXml(invoices, notes, books.business, purchases, counter);
    platform.files.download(`tally-${start}-to-${end}.xml`, xml, "application/xml");
    const counts = tallyCounts(invoices, notes, purchases, counter);
    const next = seesPurchases
      ? "In Tally: Import > Transactions."
      : "The owner's purchases are missing: only the owner can save them.";
    toast(`Tally XML saved: ${counts}. ${next}`);
  }

  const otherFiles = {
    "Tally XML": saveTally,
    ...(summary.isFiled && {
      "GSTR-1 CSV": () => saveCsv("gstr1", gstr1Csv(summary, label, useBiz.getState().business.gstin)),
      "HSN CSV": () => saveCsv("hsn", hsnCsv(summary, label)),
    }),
    "Tally CSV": () => saveCsv("tally-import", tallyCsv(summary)),
  };

  return (
    <div className="flex flex-col gap-2 print:hidden">
      <div className="flex flex-wrap gap-2">
        {summary.isFiled && (
          <Btn
            tone="ghost"
            disabled={!isMonth}
            title={isMonth ? "File for the GST portal (one month)" : "Pick one month to make the portal file"}
            onClick={saveGstr1}
          >
            <Download />
            GSTR-1 JSON
          </Btn>
        )}
        {Object.entries(otherFiles).map(([name, save]) => (
          <Btn key={name} tone="ghost" onClick={save}>
            {name}
          </Btn>
        ))}
      </div>
      {summary.isFiled && !isMonth && (
        <p className="small">GSTR-1 JSON is made for one month at a time: pick Month above.</p>
      )}
      {warnings.length > 0 && (
        <WarnNote>
          <b>Check before uploading{checked.label !== label && ` ${checked.label}`}</b>
          <ul className="list-disc ps-4 wrap-anywhere">
            {warnings.slice(0, SHOWN_WARNINGS).map((warning) => (
              <li key={warning}>{warning}</li>
            ))}
          </ul>
          {warnings.length > SHOWN_WARNINGS && <p>…and {warnings.length - SHOWN_WARNINGS} more.</p>}
        </WarnNote>
      )}
    </div>
  );
}
