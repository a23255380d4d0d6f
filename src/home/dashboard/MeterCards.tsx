import { Avatar } from "@/kit/Avatar";
import { Money } from "@/kit/Money";
import { PartyName } from "@/kit/PartyName";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import { PermittedLink } from "@/navigation/PermittedLink";
import type { Product } from "@/store/records/stock";
import { COLLECTING } from "./edition";
import { HomeCard, Nothing } from "./HomeCard";
import { isOut, type PartyDue } from "./lists";

const SHOWN = 4;

/** It only draws the figure beside it, so it is not read out. */
const Bar = ({ share, colour }: { share: number; colour: string }) => (
  <span className="meter">
    <i style={{ width: `${Math.min(1, share) * 100}%`, background: `var(--${colour})` }} />
  </span>
);

/** The parties that owe the most. */
export function DuesCard({ dues }: { dues: readonly PartyDue[] }) {
  const t = useT();
  return (
    <HomeCard title={t("db_top_dues")} more={{ label: t("sh_collect"), to: COLLECTING }}>
      {dues.length === 0 && <Nothing>{t("db_nobody_owes")}</Nothing>}
      {dues.slice(0, SHOWN).map(({ name, buyer, amount }, place) => (
        <div key={place} className="flex items-center gap-3">
          <Avatar name={name || t("db_walk_in")} />
          <div className="home-meter">
            <span className="line-clamp-2 wrap-anywhere">
              <PartyName of={buyer}>{name || t("db_walk_in")}</PartyName>
            </span>
            <Money value={amount} />
            <Bar share={Math.max(0.06, amount / dues[0].amount)} colour="gold-mark" />
          </div>
        </div>
      ))}
    </HomeCard>
  );
}

/** The goods that run out first. */
export function ReorderCard({ items }: { items: readonly Product[] }) {
  const t = useT();
  const more = { label: t("db_view_all"), to: "/inventory" };
  return (
    <HomeCard title={t("db_stock_watch")} count={items.filter(isOut).length} urgent more={more}>
      {items.length === 0 && <Nothing>{t("db_stock_ok")}</Nothing>}
      {items.slice(0, SHOWN).map((item) => (
        <PermittedLink keepsText key={item.id} className="home-meter" to="/inventory">
          <span className="cut">{item.name}</span>
          {isOut(item) ? (
            <b className="neg">{t("sh_out_of_stock")}</b>
          ) : (
            <b className="warn">{fill(t("db_left"), { n: item.stock })}</b>
          )}
          <Bar
            share={Math.max(0.04, item.stock / Math.max(1, item.lowAt ?? 0))}
            colour={isOut(item) ? "neg" : "chart-5"}
          />
        </PermittedLink>
      ))}
    </HomeCard>
  );
}
