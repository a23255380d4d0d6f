import { Fragment } from "react";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { SectionShell } from "../shared/SectionShell";
import { BankCard } from "./BankCard";
import { BranchesCard } from "./BranchesCard";
import { DeleteBusinessCard } from "./DeleteBusinessCard";
import { MailGuideCard, MailSendingCard } from "./MailCards";
import { PicturesCard } from "./PicturesCard";
import { ProfileCard } from "./ProfileCard";
import { TeamModeCard } from "./TeamModeCard";
import { UpiCard } from "./UpiCard";
import "./business.css";

/** The page /settings/business: what stands on the bills about the business itself. */
export function BusinessScreen() {
  const t = useT();
  const businessId = useBiz((state) => state.activeBizId);
  return (
    <SectionShell title={t("db_business")} sub="These details go on your bills, receipts and invoices.">
      {/* Nothing typed for one business stays for the next. */}
      <Fragment key={businessId}>
        <ProfileCard />
        <PicturesCard />
        <BankCard />
        <TeamModeCard />
        <BranchesCard />
        <MailGuideCard />
        <UpiCard />
        <MailSendingCard />
        <DeleteBusinessCard />
      </Fragment>
    </SectionShell>
  );
}
