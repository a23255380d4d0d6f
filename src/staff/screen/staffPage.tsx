import { useSearchParams } from "react-router";
import { useBiz } from "@/store/useBiz";
import { staffTranslator } from "../language/tables";
import { StaffModule } from "./StaffModule";
import { type StaffTab, tabNamed } from "./tabs";

/** The page that opens the staff screen on a tab, or on the one named by `?tab=`. It comes with its language's texts. */
export async function staffPage(tab?: StaffTab) {
  await staffTranslator(useBiz.getState().lang);
  return function StaffPage() {
    const [query] = useSearchParams();
    return <StaffModule initialTab={tab ?? tabNamed(query.get("tab"))} />;
  };
}
