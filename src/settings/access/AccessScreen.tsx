import { useT } from "@/language/useT";
import { platform, useBiz } from "@/store/useBiz";
import { SectionShell } from "../shared/SectionShell";
import { AccountCard } from "./AccountCard";
import { OwnerPinCard } from "./OwnerPinCard";
import { WebsiteCard } from "./WebsiteCard";

/** The page /settings/access: who and what can reach the business. */
export function AccessScreen() {
  const t = useT();
  const user = useBiz((state) => state.user);
  const bizId = useBiz((state) => state.activeBizId);
  return (
    <SectionShell title={t("ac_staff_access")} sub="Your account, your PIN and the key that links your website.">
      {platform.signIn.configured && user && <AccountCard name={user.name} email={user.email} />}
      <OwnerPinCard />
      {bizId && <WebsiteCard key={bizId} bizId={bizId} />}
    </SectionShell>
  );
}
