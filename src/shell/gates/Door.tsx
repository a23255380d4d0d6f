import { Suspense } from "react";
import { FirstRunScreen } from "@/access/shared/FirstRunScreen";
import { LockScreen } from "@/access/shared/LockScreen";
import type { DoorGate } from "./gate";
import { LoadingLine } from "./LoadingLine";
import { LoadingMark } from "./LoadingMark";
import { onDemand } from "./onDemand";

const AccountDoor = onDemand(async () => (await import("./AccountDoor")).AccountDoor);

/** The screens before anybody is let in. Those that are not fetched on demand use neither the router nor `useT`. */
export function Door({ gate }: { gate: DoorGate }) {
  return <Suspense fallback={<LoadingMark />}>{screenOf(gate)}</Suspense>;
}

function screenOf(gate: DoorGate) {
  switch (gate) {
    case "loading":
      return <LoadingLine />;
    case "signIn":
    case "twoFactor":
      return <AccountDoor />;
    case "firstRun":
      return <FirstRunScreen />;
    case "lock":
      return <LockScreen mode="unlock" />;
  }
}
