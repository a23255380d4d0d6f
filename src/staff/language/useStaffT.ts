import { use } from "react";
import { useBiz } from "@/store/useBiz";
import { staffTranslator } from "./tables";
import type { StaffT } from "./translate";

/** The staff screen's texts in the chosen language: `const t = useStaffT(); t("n_days", { n: 3 })`. */
export const useStaffT = (): StaffT => use(staffTranslator(useBiz((state) => state.lang)));
