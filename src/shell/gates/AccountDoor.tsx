import { AuthScreen } from "@/access/shared/AuthScreen";
import { TwoFactorGate } from "@/access/shared/TwoFactorGate";
import { useBiz } from "@/store/useBiz";
import { UpdateBanner } from "../updates/UpdateBanner";
import { accountGate } from "./useAccount";

/** Signing in to the cloud account, and then proving this device. */
export function AccountDoor() {
  const uid = useBiz((state) => state.user?.uid);
  const hasVault = useBiz((state) => state.hasVault);
  const setUser = useBiz((state) => state.setUser);
  if (uid) {
    const goOn = () => accountGate.letIn(uid);
    const goOnSynced = () => {
      goOn();
      useBiz.liveSync.start();
    };
    // What is on the device needs no code: it opens by PIN, also without a connection.
    return <TwoFactorGate key={uid} uid={uid} onDone={goOnSynced} onLater={hasVault ? goOn : undefined} />;
  }
  return (
    <>
      <UpdateBanner />
      <AuthScreen onSignIn={setUser} onSkip={hasVault ? accountGate.skip : undefined} />
    </>
  );
}
