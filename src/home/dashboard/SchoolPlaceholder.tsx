import { School } from "lucide-react";
import { Empty } from "@/kit/Empty";
import { PageHead } from "@/kit/PageHead";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { greetedName } from "./greetedName";

/** The home of a school, which has no figures of its own. */
export function SchoolPlaceholder() {
  const t = useT();
  const name = useBiz((state) => greetedName(state.business));
  return (
    <>
      <PageHead title={`Hello, ${name || "Principal"}`} />
      <Empty icon={<School />} title={t("sch_soon")} sub={t("sch_soon_sub")} />
    </>
  );
}
