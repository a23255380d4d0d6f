/*
 * Leads a signed-in device through its first run, with one `Finding` deciding which screen is
 * shown. It starts as "checking", which sets off `lookInCloud`; the answer then replaces it. From
 * there `check` goes back to "checking" and so looks again, while `startFresh` goes to "empty",
 * where the lock screen sets up a new vault.
 */
import { LoaderCircle } from "lucide-react";
import { useEffect, useState } from "react";
import { APP_NAME } from "@/base/config";
import { BrandMark } from "@/kit/BrandMark";
import { Btn } from "@/kit/Btn";
import { Logo } from "@/kit/Logo";
import { platform, useBiz } from "@/store/useBiz";
import { restGetIndex } from "@/vault/shared/accountIndex";
import { DoorCard } from "../DoorParts";
import { LockScreen } from "../shared/LockScreen";
import { type Finding, lookInCloud } from "./lookInCloud";
import { RestoreCard } from "./RestoreCard";
import { StaffInviteScreen } from "./StaffInviteScreen";

/**
 * Asked when the cloud could not be reached, so nobody knows whether a backup exists. The other
 * question is for a backup that was found and is being passed over.
 */
const WITHOUT_RESTORING = "A new empty vault will be created without restoring. Continue?";
const BESIDE_BACKUP =
  'A new empty vault will be created. You can load your cloud backup later in "Switch business", with the PIN it was stored under. Continue?';

/** The first run of a signed-in device: his businesses from the cloud, one that invited him, or a new one. */
export function CloudFirstRun({ uid, email }: { uid: string; email: string }) {
  const [found, setFound] = useState<Finding>({ phase: "checking" });
  const { phase } = found;

  useEffect(() => {
    // The effect also runs when the answer changes the phase; without this return each answer
    // would start another look.
    if (phase !== "checking") return;
    // Turned off by the cleanup, so an answer that arrives after unmounting is dropped.
    let isCurrent = true;
    const cloud = { index: () => restGetIndex(platform), staffInvites: useBiz.getState().liveStaffInvites };
    // Needs no catch, because `lookInCloud` reports a failure as "neterr".
    void lookInCloud(cloud).then((finding) => isCurrent && setFound(finding));
    return () => {
      isCurrent = false;
    };
  }, [phase]);

  const check = () => setFound({ phase: "checking" });
  // Asks nothing. It serves directly where no backup is passed over: when the businesses turn out
  // to be deleted, or when an invited person wants a business of his own.
  const startFresh = () => setFound({ phase: "empty" });
  // Returns a click handler, so the question comes on the click and not while rendering. Declining
  // leaves the phase, and with it the screen, as it was.
  const askToStartFresh = (question: string) => () => platform.page.confirm(question) && startFresh();

  // Switching on `found.phase` itself lets TypeScript see that `entries` exists in the "found"
  // case.
  switch (found.phase) {
    case "empty":
      return <LockScreen mode="setup" />;
    case "staff":
      return <StaffInviteScreen email={email} onOwnBusiness={startFresh} />;
    case "found":
      return (
        <RestoreCard
          uid={uid}
          entries={found.entries}
          onEmpty={startFresh}
          onCheck={check}
          onFresh={askToStartFresh(BESIDE_BACKUP)}
        />
      );
    case "neterr":
      return (
        <DoorCard
          title="No internet connection"
          sub="The cloud backup could not be reached. Check your connection to restore your business data, or start fresh on this device."
        >
          <Btn className="btn-big btn-wide" onClick={check}>
            Try again
          </Btn>
          <Btn tone="quiet" onClick={askToStartFresh(WITHOUT_RESTORING)}>
            Start fresh on this device
          </Btn>
        </DoorCard>
      );
    case "checking":
      return (
        <main className="grid min-h-dvh place-content-center justify-items-center gap-3 p-4 text-center">
          <span className="animate-pulse">
            <Logo alt={APP_NAME} />
          </span>
          <h1 className="text-xl">
            <BrandMark />
          </h1>
          <LoaderCircle className="spin" />
          <output className="muted">Checking cloud backup… / क्लाउड बैकअप देख रहे हैं…</output>
        </main>
      );
  }
}
