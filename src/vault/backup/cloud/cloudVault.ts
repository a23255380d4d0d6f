import type { OnDemand } from "../../onDemand";
import type { Safe } from "../../safe";
import type { VaultServices } from "../../services";
import type { Cloud } from "./cloud";
import { pushOf } from "./push";

const AFTER_SAVE = 60_000;
const EVERY = 120_000;
const AFTER_START = 3_000;

/** Decides when the cloud copy goes up by itself. Whatever fails waits for the next time. */
export function cloudVault(safe: Safe, cloud: OnDemand<Cloud>): VaultServices["cloudVault"] {
  const { page, network } = safe.platform;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let hasStarted = false;

  function cloudPush() {
    const { user, cloudOff } = safe.get();
    // Taken at once: locking forgets the keys right after this call.
    const push = user && !cloudOff && network.online() && pushOf(safe, user.uid);
    if (push)
      cloud
        .load()
        .then(({ pushUnasked }) => pushUnasked(push))
        .catch(() => undefined);
  }
  const whenSeen = () => page.visible() && cloudPush();

  return {
    configured: true,
    schedulePush(immediately) {
      if (immediately) return cloudPush();
      timer ??= setTimeout(() => {
        timer = undefined;
        cloudPush();
      }, AFTER_SAVE);
    },
    startTimers() {
      if (hasStarted) return;
      hasStarted = true;
      setInterval(whenSeen, EVERY);
      setTimeout(whenSeen, AFTER_START);
      page.onVisibility(whenSeen);
    },
    putIndex: async () => (await cloud.load()).putIndex(),
    purge: async (due) => (await cloud.load()).purge(due),
  };
}
