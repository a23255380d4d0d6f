import { createStore, type StoreApi } from "zustand/vanilla";
import type { Platform } from "@/platform/platform";
import { type Vault, createVault } from "@/vault/createVault";
import { createMarks } from "@/vault/marks/marks";
import type { VaultOptions } from "@/vault/safe";
import type { BizState } from "./bizState";
import { createBooks, type Books } from "./books/createBooks";
import { EMPTY_STATE } from "./records/document";
import { joinSlices, type Slice } from "./slice";
import { createSaveTimer } from "./saveTimer";
import { sessionFields } from "./session/sessionFields";
import { sessionActions } from "./session/sessionActions";
import { activityActions } from "./activity/activityActions";
import { undoActions } from "./activity/undoActions";
import { stockActions } from "./stock/stockActions";
import { godownActions } from "./stock/godownActions";
import { productActions } from "./stock/productActions";
import { importActions } from "./stock/importActions";
import { saleActions } from "./sales/saleActions";
import { invoiceActions } from "./sales/invoiceActions";
import { salePaymentActions } from "./sales/salePaymentActions";
import { creditNoteActions } from "./sales/creditNoteActions";
import { salesOrderActions } from "./sales/salesOrderActions";
import { partyPaymentActions } from "./parties/partyPaymentActions";
import { chequeActions } from "./parties/chequeActions";
import { crmActions } from "./parties/crmActions";
import { buyerActions } from "./parties/buyerActions";
import { orderLinkActions } from "./parties/orderLinkActions";
import { purchaseActions } from "./purchases/purchaseActions";
import { supplierActions } from "./purchases/supplierActions";
import { debitNoteActions } from "./purchases/debitNoteActions";
import { expenseActions } from "./expenses/expenseActions";
import { recurringActions } from "./expenses/recurringActions";
import { assetActions } from "./assets/assetActions";
import { jewelleryActions } from "./jewellery/jewelleryActions";
import { staffActions } from "./staff/staffActions";
import { attendanceActions } from "./staff/attendanceActions";
import { leaveActions } from "./staff/leaveActions";
import { salaryActions } from "./staff/salaryActions";
import { schoolActions } from "./school/schoolActions";
import { studentActions } from "./school/studentActions";
import { timetableActions } from "./school/timetableActions";
import { patientActions } from "./clinic/patientActions";
import { visitActions } from "./clinic/visitActions";
import { practiceActions } from "./clinic/practiceActions";
import { demoClinicActions } from "./demo/demoClinicActions";
import { projectActions } from "./workspace/projectActions";
import { chatActions } from "./workspace/chatActions";
import { dealActions } from "./workspace/dealActions";
import { appointmentActions } from "./workspace/appointmentActions";
import { agencyActions } from "./workspace/agencyActions";
import { restaurantActions } from "./workspace/restaurantActions";
import { aiChatActions } from "./workspace/aiChatActions";
import { businessActions } from "./profile/businessActions";
import { settingsActions } from "./profile/settingsActions";

export type BizStore = StoreApi<BizState> & {
  books: Books;
  liveSync: Vault["liveSync"];
  fingerprint: Vault["fingerprint"];
  /** The platform as everything on this device must use it: its storage keeps the marks in the database too. */
  platform: Platform;
};

/**
 * Makes one device: its store with every action, joined with its vault. The app makes one; a test makes as many as
 * it needs.
 */
export function createBiz(device: Platform, vaultOptions?: VaultOptions): BizStore {
  const marks = createMarks(device);
  const platform = { ...device, storage: marks.storage };
  const store = createStore<BizState>(() => ({}) as BizState);
  const books = createBooks(store.getState);
  const saves = createSaveTimer(() => vault.saveNow());
  const slice: Slice = {
    get: store.getState,
    set: (update) => store.setState(update),
    scheduleSave: saves.schedule,
    cancelSave: saves.cancel,
    saveNow: () => vault.saveNow(),
    platform,
    books,
  };
  const vault = createVault(slice, marks, vaultOptions);
  const actions = joinSlices<BizState>(
    sessionActions(slice),
    activityActions(slice),
    undoActions(slice),
    stockActions(slice),
    godownActions(slice),
    productActions(slice),
    importActions(slice),
    saleActions(slice),
    invoiceActions(slice),
    salePaymentActions(slice),
    creditNoteActions(slice),
    salesOrderActions(slice),
    partyPaymentActions(slice),
    chequeActions(slice),
    crmActions(slice),
    buyerActions(slice),
    orderLinkActions(slice),
    purchaseActions(slice),
    supplierActions(slice),
    debitNoteActions(slice),
    expenseActions(slice),
    recurringActions(slice),
    assetActions(slice),
    jewelleryActions(slice),
    staffActions(slice),
    attendanceActions(slice),
    leaveActions(slice),
    salaryActions(slice),
    schoolActions(slice),
    studentActions(slice),
    timetableActions(slice),
    patientActions(slice),
    visitActions(slice),
    practiceActions(slice),
    demoClinicActions(slice),
    projectActions(slice),
    chatActions(slice),
    dealActions(slice),
    appointmentActions(slice),
    agencyActions(slice),
    restaurantActions(slice),
    aiChatActions(slice),
    businessActions(slice),
    settingsActions(slice),
    vault.actions,
  );
  const initial: BizState = { ...actions, ...EMPTY_STATE, ...sessionFields(platform) };
  store.setState(initial, true);
  store.subscribe(vault.captureChanges);
  return Object.assign(store, {
    getInitialState: () => initial,
    books,
    platform,
    liveSync: vault.liveSync,
    fingerprint: vault.fingerprint,
  });
}
