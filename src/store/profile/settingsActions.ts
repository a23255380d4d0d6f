import { uid } from "@/base/ids";
import { dropById } from "@/base/lists";
import type { BusinessDocument } from "../records/document";
import {
  DEFAULT_INVOICE_PREFS,
  type InvoiceDesign,
  type InvoicePrefs,
  type InvoiceTemplate,
  type ReceiptPrefs,
} from "../records/settings";
import type { Slice } from "../slice";

export interface SettingsActions {
  /** Sets how invoices are numbered. */
  setInvoicePrefs(patch: Partial<InvoicePrefs>): void;
  /** Sets how receipts and bills are printed. */
  setReceiptPrefs(patch: Partial<ReceiptPrefs>): void;
  setInvoiceDesign(design: InvoiceDesign): void;
  /** Keeps an invoice design under a name. */
  addInvoiceTemplate(name: string, design: InvoiceDesign): void;
  deleteInvoiceTemplate(id: string): void;
  /** Sets the business's own properties of leads. */
  setLeadCustom(leadCustom: BusinessDocument["leadCustom"]): void;
  /** Sets the keys of a shortcut; null brings back the standard ones. */
  setShortcut(id: string, combo: string | null): void;
  resetShortcuts(): void;
}

const LONGEST_NAME = 60;

export const settingsActions = ({ set, scheduleSave }: Slice): SettingsActions => ({
  setInvoicePrefs(patch) {
    set((state) => ({ invoicePrefs: { ...DEFAULT_INVOICE_PREFS, ...state.invoicePrefs, ...patch } }));
    scheduleSave();
  },

  setReceiptPrefs(patch) {
    set((state) => ({ receiptPrefs: { ...state.receiptPrefs, ...patch } }));
    scheduleSave();
  },

  setInvoiceDesign(invoiceDesign) {
    set((state) => ({ receiptPrefs: { ...state.receiptPrefs, invoiceDesign } }));
    scheduleSave();
  },

  addInvoiceTemplate(name, design) {
    const template: InvoiceTemplate = {
      id: uid("itpl"),
      name: name.slice(0, LONGEST_NAME) || "Template",
      design,
      updatedAt: new Date().toISOString(),
    };
    set((state) => ({ invoiceTemplates: [...state.invoiceTemplates, template] }));
    scheduleSave();
  },

  deleteInvoiceTemplate(id) {
    set((state) => ({ invoiceTemplates: dropById(state.invoiceTemplates, id) }));
    scheduleSave();
  },

  setLeadCustom(leadCustom) {
    set({ leadCustom });
    scheduleSave();
  },

  setShortcut(id, combo) {
    set((state) => {
      const { [id]: _, ...others } = state.shortcuts;
      return { shortcuts: combo === null ? others : { ...others, [id]: combo } };
    });
    scheduleSave();
  },

  resetShortcuts() {
    set({ shortcuts: {} });
    scheduleSave();
  },
});
