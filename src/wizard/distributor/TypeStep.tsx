import { useT } from "@/language/useT";
import { BusinessTypeCard } from "./BusinessTypeCard";

/** What kind of business it is. Only wholesale can be chosen yet. */
export function TypeStep() {
  const t = useT();
  return (
    <>
      <BusinessTypeCard type="wholesale" title={t("ob_wholesale")} sub={t("ob_wholesale_sub")} active />
      <BusinessTypeCard type="retail" title={t("ob_retail")} sub={t("ob_retail_sub")} locked={t("ob_soon")} />
    </>
  );
}
