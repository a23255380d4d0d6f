/*
 * Shows either the setup of a first PIN or the door to an existing vault, where owner and staff
 * each have a tab. The owner's form is held here, above the panels, so that the business switch,
 * the tabs and the recovery dialog can all reset it. Recovery is a separate chunk, fetched ahead
 * as soon as there is a vault to open.
 */
import { Lock } from "lucide-react";
import { lazy, Suspense, useEffect, useState } from "react";
import { InfoNote } from "@/kit/Note";
import { Segmented } from "@/kit/Segmented";
import { lockText } from "@/language/lockTexts";
import { useBiz } from "@/store/useBiz";
import type { AccessServices } from "../accessServices";
import { deviceServices } from "../deviceServices";
import { DoorCard, LanguageChoice } from "../DoorParts";
import { BusinessSwitch } from "../lock/BusinessSwitch";
import { OwnerPanel } from "../lock/OwnerPanel";
import { StaffLoginPanel } from "../lock/StaffLoginPanel";
import { useOwnerForm } from "../lock/useOwnerForm";

/**
 * lazy expects a module with a default export, so the named one is wrapped. The effect below calls
 * the same loader to fetch it early.
 */
const loadRecovery = async () => ({ default: (await import("../recovery/PinRecoveryDialog")).PinRecoveryDialog });
const PinRecoveryDialog = lazy(loadRecovery);

interface LockScreenProps {
  /** "setup" on a device without a business, whose owner chooses a PIN here. */
  mode: "setup" | "unlock";
  /**
   * Left out, the services of the device are used; a caller may pass its own set, as the tests do.
   */
  services?: AccessServices;
}

/** The door to the businesses of this device. */
export function LockScreen({ mode, services = deviceServices }: LockScreenProps) {
  const lang = useBiz((state) => state.lang);
  const hasVault = useBiz((state) => state.hasVault);
  const openElsewhere = useBiz((state) => state.openElsewhere);
  const loginEnded = useBiz((state) => state.loginEnded);
  const form = useOwnerForm(mode, services);
  const [isRecovering, setRecovering] = useState(false);
  // Read on the first render only: a member whose login has ended starts on the staff tab, but a
  // later change of loginEnded does not move the tab.
  const [tab, setTab] = useState<"owner" | "staff">(loginEnded ? "staff" : "owner");
  const text = (key: string) => lockText(lang, key);
  const isSetup = mode === "setup";
  // Needs both unlock mode and a vault. Without it the notes, the business switch, the tabs and
  // the recovery dialog are left out, and the owner's panel shows whatever the tab.
  const opens = !isSetup && hasVault;

  // Fetched before anybody asks for it, so that a lost connection keeps nobody out.
  useEffect(() => {
    // A failed early fetch is swallowed, as nobody is waiting for it yet; lazy calls the loader
    // for itself when the dialog is drawn.
    if (opens) loadRecovery().catch(() => undefined);
  }, [opens]);

  return (
    <>
      <DoorCard
        title={text(isSetup ? "vault_setup" : "welcome")}
        sub={text(isSetup ? "vault_setup_sub" : "welcome_sub")}
        foot={<LanguageChoice label={text("language")} />}
      >
        {opens && openElsewhere && (
          <InfoNote>Another window has the vault. Enter your PIN to go on in this one. </InfoNote>
        )}
        {opens && loginEnded && (
          <InfoNote>
            The owner has turned off your login. Ask the owner for a new one. Your work is kept on this device.
          </InfoNote>
        )}
        {opens && (
          <>
            <BusinessSwitch onChosen={form.clear} />
            <Segmented
              className="seg-wide seg-light"
              value={tab}
              onChange={(chosen) => {
                setTab(chosen);
                // The form outlives its panel, so an error left in it would show again on coming
                // back to the owner tab.
                form.clearError();
              }}
              options={[
                { value: "owner", label: text("owner") },
                { value: "staff", label: text("staff") },
              ]}
            />
          </>
        )}
        {opens && tab === "staff" ? (
          <StaffLoginPanel services={services} />
        ) : (
          <OwnerPanel mode={mode} form={form} onForgot={() => setRecovering(true)} />
        )}
        <p className="small safe">
          <Lock />
          {text(isSetup ? "device_encrypted" : "locally_encrypted")}
        </p>
      </DoorCard>
      {opens && isRecovering && (
        <Suspense>
          <PinRecoveryDialog
            open
            onClose={() => setRecovering(false)}
            // A recovery always sets a PIN.
            onSuccess={() => form.changeKind(false)}
            server={services.recoveryServer}
          />
        </Suspense>
      )}
    </>
  );
}
