import { School } from "lucide-react";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { PageHead } from "@/kit/PageHead";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { greetedName } from "./greetedName";

/** The home of a school, which has no figures of its own. A tuition class finds its own under the other workspace. */
export function SchoolPlaceholder() {
  const t = useT();
  const name = useBiz(greetedName);
  const isStaff = useBiz((state) => state.session?.kind === "staff");
  const coaching = !isStaff && (
    <Btn onClick={() => useBiz.getState().setBusiness({ workshop: "coaching" })}>
      Switch to Coaching: fees and batches
    </Btn>
  );
  return (
    <>
      <PageHead title={`Hello, ${name || "Principal"}`} />
      <Empty icon={<School />} title={t("sch_soon")} sub={t("sch_soon_sub")} action={coaching} />
    </>
  );
}
