import type { CSSProperties } from "react";
import { cn } from "@/base/classNames";
import { inr, wholeRupees } from "@/base/money";
import { Figures } from "@/kit/Stat";
import { useT } from "@/language/useT";
import { PermittedLink } from "@/navigation/PermittedLink";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import type { PartyDue, PendingOrder } from "./lists";
import { Rupees } from "./Rupees";
import { type Tile, tilesOf } from "./tiles";
import type { Week } from "./week";

/** The four figures of the week, each the way to its screen. */
export function TileRow(figures: { week: Week; dues: PartyDue[]; orders: PendingOrder[] }) {
  const t = useT();
  const seesCosts = useSeesCosts();
  return (
    <Figures className="home-tiles">
      {tilesOf({ ...figures, seesCosts }, t).map((tile) => (
        <TileLink key={tile.label} {...tile} />
      ))}
    </Figures>
  );
}

function TileLink({ label, value, to, tone, note, change, isInverted = false }: Tile) {
  const t = useT();
  const length = wholeRupees(value ?? 0).length;
  return (
    <PermittedLink keepsText className="stat" to={to} title={value === null ? undefined : inr(value)}>
      <span className="cap">{label}</span>
      <span className={cn("value", tone)} style={{ "--length": length } as CSSProperties}>
        {value === null ? "—" : <Rupees value={value} />}
      </span>
      <span className="small">
        {change === null && <b>{t("sh_no_comparison")}</b>}
        {change && (
          <b className={change > 0 === isInverted ? "neg" : "pos"}>
            {change > 0 ? "▲" : "▼"} {Math.abs(change)}%
          </b>
        )}{" "}
        {note ?? (change && t("db_vs_before"))}
      </span>
    </PermittedLink>
  );
}
