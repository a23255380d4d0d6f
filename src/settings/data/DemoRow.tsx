import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { toast } from "@/kit/Toaster";
import { platform, useBiz } from "@/store/useBiz";
import { askToReplace } from "@/vault/shared/askToReplace";

const QUESTION = "Replace everything in this business with demo data? Export a backup first if you need it.";

/** Offers the sample shop in place of the open business. */
export function DemoRow() {
  const [isLoading, setLoading] = useState(false);

  async function load() {
    const { activeBizId, loadDemo } = useBiz.getState();
    if (isLoading || !activeBizId || !askToReplace(platform, activeBizId, QUESTION)) return;
    setLoading(true);
    const loaded = await loadDemo();
    setLoading(false);
    if (loaded.ok) toast("Demo data loaded.");
    else toast(`Demo data failed: ${loaded.error}`, "err");
  }

  return (
    <div className="flex flex-wrap items-center gap-3 border-t pt-3">
      <p className="small grow basis-56">
        Sample shop data, to try the app. It <b>replaces</b> everything in this business: export first.
      </p>
      <Btn tone="ghost" busy={isLoading} onClick={() => void load()}>
        Load demo data
      </Btn>
    </div>
  );
}
