import type { Page } from "@/platform/platform";
import type { BizStore } from "@/store/createDevice";

const NO_VAULT = "Demo ke liye pehle app setup karo (PIN banao). / Finish setup first, then open this link again.";
const NOT_MADE = "Demo create nahi ho paya. / Demo could not be created.";
const ready = (name: string) =>
  `Demo ready! "${name}" ab active business hai. Sidebar mein "Jewellery Counter" kholo ` +
  '(ya Home par "Open counter"): register mein 2 sales hain. ' +
  "Kisi sale par click karo, phir Print (GST bill).";

/**
 * A page that is opened with `?demo=jewellery` shows the sample jeweller as soon as the owner is in, once in a run.
 * `onLoaded` takes the wish out of the address. After a failure the next try waits for the next unlock.
 */
export function followDemoLink(
  search: string,
  store: Pick<BizStore, "getState" | "subscribe">,
  page: Pick<Page, "alert">,
  onLoaded: () => void,
): void {
  if (new URLSearchParams(search).get("demo") !== "jewellery") return;
  let hasAskedForSetup = false;
  let hasTried = false;
  let isLoading = false;

  async function load() {
    try {
      if (!(await store.getState().loadJewelleryDemo())) return page.alert(NOT_MADE);
      stop();
      onLoaded();
      page.alert(ready(store.getState().business.name));
    } catch (error) {
      page.alert(`Demo seed failed: ${error instanceof Error ? error.message : String(error)}`);
    } finally {
      isLoading = false;
    }
  }

  function look() {
    const { hydrated, hasVault, locked, session } = store.getState();
    if (locked) hasTried = false;
    if (!hydrated || isLoading) return;
    if (!hasVault && !hasAskedForSetup) {
      hasAskedForSetup = true;
      page.alert(NO_VAULT);
    }
    if (locked || session?.kind !== "owner" || hasTried) return;
    hasTried = isLoading = true;
    void load();
  }

  const stop = store.subscribe(look);
  look();
}
