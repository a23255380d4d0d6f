import { platform, useBiz } from "@/store/useBiz";
import { BizWizard } from "@/wizard/shared/BizWizard";
import { createFromProfile } from "./createFromProfile";

/** The wizard for the first business of a device or, with `onLeave`, for one more. */
export function NewBusiness({ onLeave }: { onLeave?: () => void }) {
  const user = useBiz((state) => state.user);
  const business = useBiz((state) => state.business);
  const known = onLeave ? { name: business.owner || "Owner", email: business.email } : { name: "", email: "" };
  return (
    <BizWizard
      name={user?.name || known.name}
      email={user?.email || known.email}
      onDone={async (profile, loadSample, loadSchoolSample) => {
        await createFromProfile(platform, useBiz.getState, profile, { loadSample, loadSchoolSample });
        onLeave?.();
      }}
      onBack={onLeave}
    />
  );
}
