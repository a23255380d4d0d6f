import { useState } from "react";
import { DEFAULT_INVOICE_PREFS } from "@/store/records/settings";
import { deviceSeries, setDeviceSeries } from "@/store/sales/numbering";
import { platform, useBiz } from "@/store/useBiz";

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
  /** On a narrow screen, the bill as it will print stands in place of its fields. */
  showsPreview: boolean;
}

export function useFormHabits() {
  const [habits, setHabits] = useState<FormHabits>(() => {
    const { invoicePrefs, activeBizId } = useBiz.getState();
    return {
      godownId: "",
      savesCustomer: true,
      showsNumbering: false,
      showsPreview: false,
      ...(invoicePrefs ?? DEFAULT_INVOICE_PREFS),
      series: deviceSeries(platform.storage, activeBizId),
    };
  });
  const change = (patch: Partial<FormHabits>) => setHabits((current) => ({ ...current, ...patch }));

  /** Takes the last letter typed. What the device keeps is what counts, also when it refused to store. */
  const changeSeries = (typed: string) => {
    const { activeBizId } = useBiz.getState();
    if (!activeBizId) return;
    setDeviceSeries(platform.storage, activeBizId, typed.toUpperCase().replace(/[^A-Z]/g, "").slice(-1)); // prettier-ignore
    change({ series: deviceSeries(platform.storage, activeBizId) });
  };
  return { habits, change, changeSeries };
}
