import { LockScreen } from "./LockScreen";

/** What a device without a business shows: its owner sets up a vault. */
export function FirstRunScreen() {
  return <LockScreen mode="setup" />;
}
