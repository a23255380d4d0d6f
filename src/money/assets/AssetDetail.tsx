import { Pencil, Trash2, Undo2 } from "lucide-react";
import { useMemo, useState } from "react";
import { fmtDate, todayISO } from "@/base/dates";
import { inr, wholeRupees } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { DetailSheet } from "@/kit/DetailSheet";
import { Ledger } from "@/kit/Ledger";
import { Modal } from "@/kit/Modal";
import { InfoNote } from "@/kit/Note";
import { Figures, Stat } from "@/kit/Stat";
import { toast } from "@/kit/Toaster";
import { useBooking } from "@/kit/useBooking";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import { disposalGain, fyOf, schedule } from "@/store/assets/depreciation";
import type { Asset } from "@/store/records/money";
import { useBiz } from "@/store/useBiz";
import { totalOf } from "../expenses/spending";
import { AssetDisposal, type Disposal } from "./AssetDisposal";
import { boughtLine, gainLine } from "./assetTexts";
import { worthOf } from "./register";
import { RunningCosts } from "./RunningCosts";

/** Everything about one asset, and all that can be done with it. */
export function AssetDetail({ asset, onClose, onEdit }: { asset: Asset; onClose: () => void; onEdit: () => void }) {
  const t = useT();
  const expenses = useBiz((state) => state.expenses);
  const costs = useMemo(() => expenses.filter(({ assetId }) => assetId === asset.id), [expenses, asset.id]);
  const [asking, setAsking] = useState<Disposal | "delete" | null>(null);
  const { book, busy } = useBooking();
  const { value, depreciated } = worthOf(asset, todayISO());
  const isInUse = asset.status === "active";

  function revive() {
    const write = () => {
      useBiz.getState().reviveAsset(asset.id);
      return true;
    };
    book({ write, stored: () => toast(t("as_saved")) });
  }

  function remove() {
    useBiz.getState().deleteAsset(asset.id);
    onClose();
  }

  const actions = (
    <>
      <Btn tone="ghost" onClick={onEdit}>
        <Pencil className="max-sm:hidden" />
        {t("as_edit")}
      </Btn>
      {isInUse ? (
        <>
          <Btn tone="ghost" onClick={() => setAsking("sold")}>
            {t("as_sell")}
          </Btn>
          <Btn tone="ghost" onClick={() => setAsking("scrapped")}>
            {t("as_scrap")}
          </Btn>
        </>
      ) : (
        <Btn tone="ghost" busy={busy} onClick={revive}>
          <Undo2 />
          {t("as_revive")}
        </Btn>
      )}
      <Btn tone="icon" className="neg" aria-label={t("as_delete")} onClick={() => setAsking("delete")}>
        <Trash2 />
      </Btn>
    </>
  );

  return (
    <Modal open size="lg" title={asset.name} onClose={onClose}>
      <DetailSheet past={<RunningCosts asset={asset} costs={costs} />} actions={actions}>
        <p className="muted text-sm">{boughtLine(asset, t)}</p>
        {!isInUse && <Gone asset={asset} />}
        <Figures>
          <Stat label={t("as_value_now")} value={wholeRupees(value)} />
          <Stat label={t("as_dep_total")} value={wholeRupees(depreciated)} />
          <Stat label={t("as_running_cost")} value={wholeRupees(totalOf(costs))} className="pe-0" />
        </Figures>
        <Schedule asset={asset} />
      </DetailSheet>
      {asking && asking !== "delete" && <AssetDisposal asset={asset} how={asking} onClose={() => setAsking(null)} />}
      <ConfirmDialog
        danger
        open={asking === "delete"}
        title={t("as_delete")}
        body={fill(t("as_delete_confirm"), { name: asset.name })}
        confirmLabel={t("as_delete")}
        cancelLabel={t("as_cancel")}
        onConfirm={remove}
        onClose={() => setAsking(null)}
      />
    </Modal>
  );
}

/** When the asset went, and what that brought or lost. */
function Gone({ asset }: { asset: Asset }) {
  const t = useT();
  const gain = disposalGain(asset);
  const [name, amount, tone] = gainLine(gain ?? 0, t);
  const text = t(asset.status === "sold" ? "as_sold_on" : "as_scrapped_on");
  return (
    <InfoNote>
      {fill(text, { date: fmtDate(asset.disposedOn), amt: inr(asset.saleAmount) })}
      {gain !== undefined && (
        <>
          {" · "}
          <b className={tone}>{`${name}: ${amount}`}</b>
        </>
      )}
    </InfoNote>
  );
}

function Schedule({ asset }: { asset: Asset }) {
  const t = useT();
  const years = schedule(asset, fyOf(todayISO()));
  if (asset.method === "none" || years.length === 0) return null;

  const figures = (["as_opening", "as_dep", "as_closing"] as const).map((key) => ({ label: t(key), figure: true }));
  return (
    <section>
      <SectionHead title={t("as_schedule")} />
      <Ledger label={t("as_schedule")} className="[--card-pad:0]" columns={[{ label: t("as_year") }, ...figures]}>
        {years.map(({ label, opening, dep, closing }) => (
          <tr key={label}>
            <td className="whitespace-nowrap">{label}</td>
            <td className="n">{wholeRupees(opening)}</td>
            <td className="n">{wholeRupees(dep)}</td>
            <td className="n font-bold">{wholeRupees(closing)}</td>
          </tr>
        ))}
      </Ledger>
      <p className="small mt-2">{t("as_schedule_note")}</p>
    </section>
  );
}
