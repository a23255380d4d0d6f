import { useState } from "react";
import { toast } from "@/kit/Toaster";
import { useBiz } from "@/store/useBiz";

/** For a button that loads the sample clinic, and says why when it cannot. */
export function useDemoClinic() {
  const [busy, setBusy] = useState(false);
  async function load() {
    setBusy(true);
    const outcome = await useBiz.getState().loadDemoClinic();
    setBusy(false);
    if (!outcome.ok) toast(outcome.error, "err");
  }
  return { busy, load: () => void load() };
}
