import { useMemo, useState } from "react";
import { INV_DESIGN_DEFAULTS, INV_JEWELLERY_DEFAULTS } from "@/documents/design/defaults";
import { designFromPrefs, normalizeInvoiceDesign } from "@/documents/design/model";
import { paymentQr } from "@/documents/page/paymentQr";
import { receiptStyle } from "@/documents/page/printSettings";
import { sayWhenStored } from "@/kit/useBooking";
import { isJewelleryBiz } from "@/store/profile/businessType";
import type { InvoiceDesign, InvoiceTemplate } from "@/store/records/settings";
import { useBiz } from "@/store/useBiz";
import { type History, redone, stepped, undone } from "./history";
import type { Proof } from "./pages";
import { firstInputs, type SampleInputs } from "./sample";
import { atMode, atSection, type Mode, type Place, type SectionId } from "./sections";
import { designToStore, isUnsaved, slipToStore } from "./workingCopy";

const STATUS_MS = 3000;

export type Designer = ReturnType<typeof useDesigner>;

/** All that the designer holds while it is open, and what can be done with it. */
export function useDesigner() {
  const business = useBiz((state) => state.business);
  const prefs = useBiz((state) => state.receiptPrefs);
  const lang = useBiz((state) => state.lang);
  const [history, setHistory] = useState<History>(() => ({
    past: [],
    design: designFromPrefs(prefs, business),
    future: [],
  }));
  const [slip, setSlip] = useState(() => receiptStyle(prefs));
  const [titleEntry, setTitleEntry] = useState("");
  const [inputs, setInputs] = useState(() => firstInputs(business));
  const [place, setPlace] = useState<Place>({ mode: "invoice", section: "business" });
  const [status, setStatus] = useState("");

  const { design } = history;
  const { mode, section } = place;
  const qr = useMemo(() => paymentQr(business), [business]);
  const proof = useMemo<Proof>(
    () => ({ design, titleEntry, slip, inputs, mode, business, prefs, qr, lang }),
    [design, titleEntry, slip, inputs, mode, business, prefs, qr, lang],
  );

  const say = (said: string) =>
    void sayWhenStored(said, () => {
      setStatus(said);
      setTimeout(() => setStatus(""), STATUS_MS);
    });

  /** One step of the history; a whole design replaces the working one. */
  const change = (patch: Partial<InvoiceDesign>) => setHistory((now) => stepped(now, { ...now.design, ...patch }));

  function printFromNowOn(stored: InvoiceDesign) {
    useBiz.getState().setInvoiceDesign(stored);
    setHistory((now) => ({ ...now, design: stored }));
  }

  return {
    ...proof,
    proof,
    section,
    status,
    isUnsaved: isUnsaved(proof, prefs, business),
    canUndo: history.past.length > 0,
    canRedo: history.future.length > 0,

    change,
    undo: () => setHistory(undone),
    redo: () => setHistory(redone),
    reset: () =>
      change(normalizeInvoiceDesign(isJewelleryBiz(business) ? INV_JEWELLERY_DEFAULTS : INV_DESIGN_DEFAULTS)),
    setTitleEntry,
    setRoll: (paperMm: number) => setSlip((now) => ({ ...now, paperMm })),
    tryOut: (patch: Partial<SampleInputs>) => setInputs((now) => ({ ...now, ...patch })),
    showMode: (next: Mode) => setPlace((now) => atMode(now, next)),
    showSection: (next: SectionId) => setPlace((now) => atSection(now, next)),

    save: () => {
      useBiz.getState().setReceiptPrefs(slipToStore(slip, prefs));
      printFromNowOn(designToStore(proof));
      setSlip(receiptStyle(useBiz.getState().receiptPrefs));
      say("Invoice design saved as live default!");
    },
    savePreset: (name: string) => {
      useBiz.getState().addInvoiceTemplate(name, normalizeInvoiceDesign(design));
      say(`Template "${name}" saved!`);
    },
    makeDefault: (preset: InvoiceTemplate) => {
      printFromNowOn(normalizeInvoiceDesign(preset.design));
      say(`Template "${preset.name}" set as active default!`);
    },
  };
}
