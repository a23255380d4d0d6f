import { cn } from "@/base/classNames";
import { fmtDate } from "@/base/dates";
import { Avatar } from "@/kit/Avatar";
import { Money } from "@/kit/Money";
import { PartyName } from "@/kit/PartyName";
import { Row } from "@/kit/Row";
import { useT } from "@/language/useT";
import { PermittedLink } from "@/navigation/PermittedLink";
import { saleBalance } from "@/store/parties/dues";
import type { Sale } from "@/store/records/sales";
import { useBiz } from "@/store/useBiz";
import { FIRST_BILL, NEW_BILL } from "./edition";
import { HomeCard, Nothing } from "./HomeCard";
import { type PendingOrder, saleTitle } from "./lists";

const Amount = ({ value, mark, tone }: { value: number; mark?: string; tone: string }) => (
  <>
    <Money value={value} />
    {mark && <span className={cn("small block", tone)}>{mark}</span>}
  </>
);

/** The newest orders that wait to be billed. */
export function OrdersCard({ orders }: { orders: readonly PendingOrder[] }) {
  const t = useT();
  const more = { label: t("db_view_all"), to: "/orders" };
  return (
    <HomeCard pad="none" title={t("db_pending_orders")} count={orders.length} more={more}>
      {orders.length === 0 ? (
        <Nothing>
          {t("db_no_pending")}
          <PermittedLink className="btn btn-ghost" to="/orders" starts="order.new">
            {t("db_new_order")}
          </PermittedLink>
        </Nothing>
      ) : (
        <ul className="rows">
          {orders.slice(0, 5).map(({ order, order: { id, no, date, customer, status }, value }) => (
            <li key={id}>
              <Row
                as={PermittedLink}
                keepsText
                to="/orders"
                start={<Avatar name={customer} />}
                title={<PartyName of={order}>{customer}</PartyName>}
                sub={`${no} · ${fmtDate(date)}`}
                end={<Amount value={value} mark={status === "part" ? t("db_part") : undefined} tone="warn" />}
              />
            </li>
          ))}
        </ul>
      )}
    </HomeCard>
  );
}

/** The latest sales, and whether each is paid. */
export function RecentCard({ sales }: { sales: readonly Sale[] }) {
  const t = useT();
  const products = useBiz((state) => state.products);
  return (
    <HomeCard pad="none" title={t("db_recent_activity")} more={{ label: t("sh_all_sales"), to: "/sales" }}>
      {sales.length === 0 ? (
        <Nothing>
          <PermittedLink className="btn btn-ghost" {...NEW_BILL}>
            {t(FIRST_BILL)}
          </PermittedLink>
        </Nothing>
      ) : (
        <ul className="rows">
          {sales.map((sale) => (
            <Row
              as="li"
              key={sale.id}
              title={saleTitle(sale, products)}
              sub={
                <span className="line-clamp-2 wrap-anywhere whitespace-normal sm:line-clamp-1">
                  {sale.customer || t("db_walk_in")} · <span className="whitespace-nowrap">{fmtDate(sale.date)}</span>
                </span>
              }
              end={
                saleBalance(sale) > 0 ? (
                  <Amount value={sale.amount} mark={t("db_on_credit")} tone="gold" />
                ) : (
                  <Amount value={sale.amount} mark={t("db_received")} tone="pos" />
                )
              }
            />
          ))}
        </ul>
      )}
    </HomeCard>
  );
}
