import type { SessionActions } from "./session/sessionActions";
import type { ActivityActions } from "./activity/activityActions";
import type { UndoActions } from "./activity/undoActions";
import type { StockActions } from "./stock/stockActions";
import type { GodownActions } from "./stock/godownActions";
import type { ProductActions } from "./stock/productActions";
import type { ImportActions } from "./stock/importActions";
import type { SaleActions } from "./sales/saleActions";
import type { InvoiceActions } from "./sales/invoiceActions";
import type { SalePaymentActions } from "./sales/salePaymentActions";
import type { CreditNoteActions } from "./sales/creditNoteActions";
import type { SalesOrderActions } from "./sales/salesOrderActions";
import type { PartyPaymentActions } from "./parties/partyPaymentActions";
import type { ChequeActions } from "./parties/chequeActions";
import type { CrmActions } from "./parties/crmActions";
import type { BuyerActions } from "./parties/buyerActions";
import type { OrderLinkActions } from "./parties/orderLinkActions";
import type { PurchaseActions } from "./purchases/purchaseActions";
import type { SupplierActions } from "./purchases/supplierActions";
import type { DebitNoteActions } from "./purchases/debitNoteActions";
import type { ExpenseActions } from "./expenses/expenseActions";
import type { RecurringActions } from "./expenses/recurringActions";
import type { AssetActions } from "./assets/assetActions";
import type { JewelleryActions } from "./jewellery/jewelleryActions";
import type { StaffActions } from "./staff/staffActions";
import type { AttendanceActions } from "./staff/attendanceActions";
import type { LeaveActions } from "./staff/leaveActions";
import type { SalaryActions } from "./staff/salaryActions";
import type { SchoolActions } from "./school/schoolActions";
import type { StudentActions } from "./school/studentActions";
import type { TimetableActions } from "./school/timetableActions";
import type { PatientActions } from "./clinic/patientActions";
import type { VisitActions } from "./clinic/visitActions";
import type { PracticeActions } from "./clinic/practiceActions";
import type { DemoActions } from "./demo/demoActions";
import type { DemoClinicActions } from "./demo/demoClinicActions";
import type { ProjectActions } from "./workspace/projectActions";
import type { ChatActions } from "./workspace/chatActions";
import type { DealActions } from "./workspace/dealActions";
import type { AppointmentActions } from "./workspace/appointmentActions";
import type { AgencyActions } from "./workspace/agencyActions";
import type { RestaurantActions } from "./workspace/restaurantActions";
import type { AiChatActions } from "./workspace/aiChatActions";
import type { BusinessActions } from "./profile/businessActions";
import type { SettingsActions } from "./profile/settingsActions";
import type { OpeningActions } from "./openingActions";
import type { VaultActions } from "@/vault/createVault";
import type { BusinessDocument } from "./records/document";
import type { SessionFields } from "./session/sessionFields";

/** All actions of the store, by the slice that defines them. */
export interface BizActions
  extends
    SessionActions,
    ActivityActions,
    UndoActions,
    StockActions,
    GodownActions,
    ProductActions,
    ImportActions,
    SaleActions,
    InvoiceActions,
    SalePaymentActions,
    CreditNoteActions,
    SalesOrderActions,
    PartyPaymentActions,
    ChequeActions,
    CrmActions,
    BuyerActions,
    OrderLinkActions,
    PurchaseActions,
    SupplierActions,
    DebitNoteActions,
    ExpenseActions,
    RecurringActions,
    AssetActions,
    JewelleryActions,
    StaffActions,
    AttendanceActions,
    LeaveActions,
    SalaryActions,
    SchoolActions,
    StudentActions,
    TimetableActions,
    PatientActions,
    VisitActions,
    PracticeActions,
    DemoActions,
    DemoClinicActions,
    ProjectActions,
    ChatActions,
    DealActions,
    AppointmentActions,
    AgencyActions,
    RestaurantActions,
    AiChatActions,
    BusinessActions,
    SettingsActions,
    OpeningActions,
    VaultActions {}

/** The one state: the open business, the working session, and the actions. */
export interface BizState extends BusinessDocument, SessionFields, BizActions {}
