import { joinSlices, type Slice } from "./slice";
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
import { orderLinkActions } from "./parties/orderLinkActions";
import { purchaseActions } from "./purchases/purchaseActions";
import { supplierActions } from "./purchases/supplierActions";
import { debitNoteActions } from "./purchases/debitNoteActions";
import { expenseActions } from "./expenses/expenseActions";
import { recurringActions } from "./expenses/recurringActions";
import { assetActions } from "./assets/assetActions";
import { jewelleryActions } from "./jewellery/jewelleryActions";
import { attendanceActions } from "./staff/attendanceActions";
import { leaveActions } from "./staff/leaveActions";
import { salaryActions } from "./staff/salaryActions";
import { schoolActions } from "./school/schoolActions";
import { studentActions } from "./school/studentActions";
import { timetableActions } from "./school/timetableActions";
import { patientActions } from "./clinic/patientActions";
import { visitActions } from "./clinic/visitActions";
import { practiceActions } from "./clinic/practiceActions";
import { demoActions } from "./demo/demoActions";
import { demoClinicActions } from "./demo/demoClinicActions";
import { projectActions } from "./workspace/projectActions";
import { chatActions } from "./workspace/chatActions";
import { dealActions } from "./workspace/dealActions";
import { appointmentActions } from "./workspace/appointmentActions";
import { agencyActions } from "./workspace/agencyActions";
import { restaurantActions } from "./workspace/restaurantActions";
import { aiChatActions } from "./workspace/aiChatActions";

/** The day's work in an open business. It comes with the pages, so neither the vault nor the lock screen may call it. */
export function workActions(slice: Slice): object {
  return joinSlices(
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
    orderLinkActions(slice),
    purchaseActions(slice),
    supplierActions(slice),
    debitNoteActions(slice),
    expenseActions(slice),
    recurringActions(slice),
    assetActions(slice),
    jewelleryActions(slice),
    attendanceActions(slice),
    leaveActions(slice),
    salaryActions(slice),
    schoolActions(slice),
    studentActions(slice),
    timetableActions(slice),
    patientActions(slice),
    visitActions(slice),
    practiceActions(slice),
    demoActions(slice),
    demoClinicActions(slice),
    projectActions(slice),
    chatActions(slice),
    dealActions(slice),
    appointmentActions(slice),
    agencyActions(slice),
    restaurantActions(slice),
    aiChatActions(slice),
  );
}
