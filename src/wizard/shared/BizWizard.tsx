import { useLayoutEffect } from "react";
import { IS_HATU } from "@/base/config";
import { DistributorWizard } from "../distributor/DistributorWizard";
import { GeneralWizard } from "../general/GeneralWizard";
import type { OnDone } from "../parts/handOver";

interface BizWizardProps {
  /** The person's full name and e-mail address, as far as they are known. */
  name: string;
  email: string;
  /** Creates the business from its profile. When that fails, it rejects, and the wizard keeps all entries. */
  onDone: OnDone;
  /** Leaves the wizard. Without it the first step has no way back. */
  onBack?: () => void;
}

/** Sets up a business, the first one or another: the one place that knows which wizard does it. */
export function BizWizard({ name, email, onDone, onBack }: BizWizardProps) {
  // The page that follows opens at its top, as each step does.
  useLayoutEffect(() => () => window.scrollTo(0, 0), []);
  const Wizard = IS_HATU ? DistributorWizard : GeneralWizard;
  return <Wizard initialName={name} initialEmail={email} onDone={onDone} onBack={onBack} />;
}
