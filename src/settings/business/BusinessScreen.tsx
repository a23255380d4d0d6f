import { useBiz } from "@/store/useBiz";
import { SectionShell } from "../shared/SectionShell";
import { PicturesCard } from "./PicturesCard";
import { ProfileCard } from "./ProfileCard";
import "./business.css";

/** The page /settings/business: what stands on the bills about the business itself. */
export function BusinessScreen() {
  const businessId = useBiz((state) => state.activeBizId);
  return (
    <SectionShell title="Business" sub="These details go on your bills, receipts and invoices.">
      <ProfileCard key={businessId} />
      <PicturesCard />
    </SectionShell>
  );
}
