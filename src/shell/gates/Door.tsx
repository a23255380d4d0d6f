import { FirstRunScreen } from "@/access/shared/FirstRunScreen";
import { LockScreen } from "@/access/shared/LockScreen";
import type { DoorGate } from "./gate";
import { LoadingLine } from "./LoadingLine";

/** The screens before anybody is let in. They are the first page, so they use neither the router nor `useT`. */
export function Door({ gate }: { gate: DoorGate }) {
  switch (gate) {
    case "loading":
    // Without a cloud account to sign in to, these two never close.
    case "signIn":
    case "twoFactor":
      return <LoadingLine />;
    case "firstRun":
      return <FirstRunScreen />;
    case "lock":
      return <LockScreen mode="unlock" />;
  }
}
