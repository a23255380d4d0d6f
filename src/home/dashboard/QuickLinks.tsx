import { Boxes, Calculator, ClipboardList, IndianRupee, Users, Wallet } from "lucide-react";
import { IS_HATU } from "@/base/config";
import { Count } from "@/kit/Badge";
import { useT } from "@/language/useT";
import { PermittedLink } from "@/navigation/PermittedLink";
import { COLLECTING } from "./edition";

const LINKS = [
  IS_HATU
    ? ({ label: "db_pending_orders", to: "/orders", Icon: ClipboardList } as const)
    : ({ label: "sh_calculator", to: "/calculator", Icon: Calculator } as const),
  { label: "db_add_expense", to: "/expenses", Icon: Wallet },
  { label: "db_add_stock", to: "/inventory", Icon: Boxes },
  { label: "sh_collect", to: COLLECTING, Icon: IndianRupee },
  { label: "sh_attendance", to: "/attendance", Icon: Users },
] as const;

/** The ways to the day's usual work. */
export function QuickLinks({ absent }: { absent: number }) {
  const t = useT();
  return (
    <fieldset className="strip" aria-label={t("sh_all_screens")}>
      {LINKS.map(({ label, to, Icon }) => (
        <PermittedLink key={label} className="chip" to={to}>
          <Icon />
          {t(label)}
          {label === "sh_attendance" && absent > 0 && <Count urgent>{absent}</Count>}
        </PermittedLink>
      ))}
    </fieldset>
  );
}
