import { memo } from "react";
import { Link } from "react-router";
import { Switch } from "@/kit/Switch";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { Swatches } from "../../shared/Swatches";
import { QUICK_PAPERS, QUICK_SWITCHES, type QuickChange, quickSettings } from "./quickSettings";

function store(change: QuickChange) {
  if ("design" in change) useBiz.getState().setInvoiceDesign(change.design);
  else useBiz.getState().setReceiptPrefs(change.patch);
}

/** Paper, colour and what a bill shows. */
export const QuickPrintSettings = memo(function QuickPrintSettings() {
  const t = useT();
  const prefs = useBiz((state) => state.receiptPrefs);
  const business = useBiz((state) => state.business);
  const settings = quickSettings(prefs, business);
  return (
    <section className="quick-print" aria-label={t("trl_title")}>
      <header>
        <h3>{t("trl_title")}</h3>
        <Link className="link" to="/receipt">
          {t("trl_more")}
        </Link>
      </header>
      <div className="quick-paper">
        <div className="seg">
          {QUICK_PAPERS.map(({ label, mm }) => (
            <button
              key={mm}
              type="button"
              aria-pressed={mm === settings.paperMm}
              onClick={() => store(settings.withPaper(mm))}
            >
              {label}
            </button>
          ))}
        </div>
        <Swatches value={settings.accent} onChange={(accent) => store(settings.withAccent(accent))} />
      </div>
      <div className="quick-switches">
        {QUICK_SWITCHES.map((which) => (
          <label key={which.key}>
            {t(which.label)}
            <Switch
              label={t(which.label)}
              on={settings.isOn(which)}
              onChange={(on) => store(settings.withSwitch(which, on))}
            />
          </label>
        ))}
      </div>
    </section>
  );
});
