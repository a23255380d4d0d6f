import { inrShort } from "@/base/money";
import { CountUp } from "@/kit/CountUp";
import { useT } from "@/language/useT";
import { HomeCard } from "./HomeCard";
import type { Week } from "./week";

const HALF_CIRCLE = "M12 84a76 76 0 0 1 152 0";

/** How much of this week's billing has come in. */
export function ReceivedGauge({ received, credit, percent }: Week["collections"]) {
  const t = useT();
  return (
    <HomeCard className="home-received" title={t("db_received")}>
      <div className="home-gauge">
        <svg viewBox="0 0 176 92" aria-hidden="true">
          <path d={HALF_CIRCLE} />
          {percent > 0 && <path d={HALF_CIRCLE} pathLength={100} strokeDasharray={`${percent} 200`} />}
        </svg>
        <b className="money money-xl">
          <CountUp anew value={percent} />%
        </b>
        <span className="small">{t("db_received_sub")}</span>
      </div>
      <dl className="home-legend">
        <dt>{t("db_received")}</dt>
        <dd>{inrShort(received)}</dd>
        <dt>{t("db_on_credit")}</dt>
        <dd>{inrShort(credit)}</dd>
      </dl>
    </HomeCard>
  );
}
