import { useState } from "react";
import { toast } from "@/kit/Toaster";
import { DEFAULT_INVOICE_PREFS } from "@/store/records/settings";
import { deviceSeries, endStopgapSeries, setDeviceSeries } from "@/store/sales/numbering";
import { platform, useBiz } from "@/store/useBiz";
import { isLive } from "@/vault/shared/syncMarks";

/** What the invoice form keeps from one bill to the next, as long as the page is open. */
export interface FormHabits {
  /** Where goods leave from. */
  godownId: string;
  savesCustomer: boolean;
  /** Stored with the next bill that is saved. */
  prefix: string;
  pad: number;
  /** This device's letter, stored at once. */
  series: string;
  showsNumbering: boolean;
}

export function useFormHabits() {
  const [habits, setHabits] = useState<FormHabits>(() => {
    const { invoicePrefs, activeBizId } = useBiz.getState();
    return {
      godownId: "",
      savesCustomer: true,
      showsNumbering: false,
      ...(invoicePrefs ?? DEFAULT_INVOICE_PREFS),
      series: deviceSeries(platform.storage, activeBizId),
    };
  });
  const change = (patch: Partial<FormHabits>) => setHabits((current) => ({ ...current, ...patch }));
  // Another device may change the numbering while the page is open: the next bill must not turn it back.
  const { prefix, pad } = useBiz((state) => state.invoicePrefs) ?? DEFAULT_INVOICE_PREFS;
  const [stored, setStored] = useState({ prefix, pad });
  if (prefix !== stored.prefix || pad !== stored.pad) {
    setStored({ prefix, pad });
    change({ prefix, pad });
  }
  // Live sync may give the device another letter while the page is open.
  const series = useBiz((state) => deviceSeries(platform.storage, state.activeBizId));
  if (series !== habits.series) change({ series });

  // A letter typed over a stopgap series could repeat numbers, and the first cycle brings the right one by itself.
  const willSync = useBiz((state) => state.user !== null && !state.cloudOff);
  const isSeriesFixed = series.length > 1 && willSync;

  const [isTyped, setTyped] = useState(false);

  /** Takes the last letter typed. What the device keeps is what counts, also when it refused to store. */
  const changeSeries = (typed: string) => {
    const { activeBizId } = useBiz.getState();
    if (!activeBizId) return;
    setTyped(true);
    endStopgapSeries(platform.storage, activeBizId);
    setDeviceSeries(platform.storage, activeBizId, typed.toUpperCase().replace(/[^A-Z]/g, "").slice(-1)); // prettier-ignore
    change({ series: deviceSeries(platform.storage, activeBizId) });
  };

  /** Asks the server at once whether another device has the typed letter: it then gives this one its former letter back. */
  const confirmSeries = async () => {
    const { activeBizId, cloudOff } = useBiz.getState();
    setTyped(false);
    if (!isTyped || cloudOff || !activeBizId || !isLive(platform.storage, activeBizId)) return;
    await useBiz.liveSync.syncNow();
    const kept = deviceSeries(platform.storage, activeBizId);
    if (kept === series || activeBizId !== useBiz.getState().activeBizId) return;
    const named = (letter: string) => (letter ? `with the letter ${letter}` : "without a letter");
    toast(`Another device numbers ${named(series)}. This one goes on ${named(kept)}.`, "err");
  };
  return { ...habits, change, changeSeries, confirmSeries, isSeriesFixed };
}
