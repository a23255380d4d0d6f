import type { ComponentType } from "react";
import { IS_HATU } from "@/base/config";
import type { StaffTab } from "@/staff/screen/tabs";

/** One page of the program. */
export type Route = { path: string; title: string } & (
  | {
      /** Loads the page's screen. */
      screen: () => Promise<ComponentType>;
      to?: undefined;
    }
  | {
      /** Where this page sends on to, taking its own place in the history. */
      to: string;
      screen?: undefined;
    }
);

const designer = async () => (await import("@/billing/designer/InvoiceDesigner")).InvoiceDesigner;
const staffPage = (tab?: StaffTab) => async () => (await import("@/staff/screen/staffPage")).staffPage(tab);
const activityPage = async () => (await import("@/compliance/audit/ActivityPage")).ActivityPage;

/** Every page there is: the router, the static pages and the journeys all read this table. */
export const ROUTES: readonly Route[] = [
  { path: "/", title: "Home", screen: async () => (await import("@/home/dashboard/HomePage")).HomePage },
  { path: "/more", title: "More", screen: async () => (await import("@/shell/more/MorePage")).MorePage },
  {
    path: "/help",
    title: "Help",
    screen: async () =>
      IS_HATU
        ? (await import("@/home/assistant/AssistantScreen")).AssistantScreen
        : (await import("@/home/assistant/support/HelpPage")).HelpPage,
  },
  { path: "/tutorial", title: "Tutorial", to: "/" },
  { path: "/scan", title: "Scan", to: "/sales" },

  {
    path: "/invoices",
    title: "Invoices",
    screen: async () => (await import("@/billing/invoices/InvoicesScreen")).InvoicesScreen,
  },
  { path: "/invoices/designer", title: "Invoice design", screen: designer },
  { path: "/receipt", title: "Receipt design", screen: designer },
  { path: "/sales", title: "Sales", screen: async () => (await import("@/billing/sales/SalesScreen")).SalesScreen },
  {
    path: "/jewellery",
    title: "Jewellery Counter",
    screen: async () => (await import("@/billing/jewellery/JewelleryCounter")).JewelleryCounter,
  },

  {
    path: "/inventory",
    title: "Inventory",
    screen: async () => (await import("@/stock/inventory/InventoryScreen")).InventoryScreen,
  },
  {
    path: "/purchases",
    title: "Purchases",
    screen: async () => (await import("@/stock/purchases/PurchasesScreen")).PurchasesScreen,
  },
  { path: "/orders", title: "Orders", screen: async () => (await import("@/stock/orders/OrdersScreen")).OrdersScreen },

  { path: "/crm", title: "Customers", screen: async () => (await import("@/money/parties/CrmScreen")).CrmScreen },
  { path: "/bank", title: "Bank", screen: async () => (await import("@/money/bank/BankScreen")).BankScreen },
  {
    path: "/expenses",
    title: "Expenses",
    screen: async () => (await import("@/money/expenses/ExpensesScreen")).ExpensesScreen,
  },
  { path: "/assets", title: "Assets", screen: async () => (await import("@/money/assets/AssetsScreen")).AssetsScreen },

  {
    path: "/reports",
    title: "Reports",
    screen: async () => (await import("@/compliance/reports/ReportsPage")).ReportsPage,
  },
  {
    path: "/analytics",
    title: "Analytics",
    screen: async () => (await import("@/compliance/analytics/AnalyticsScreen")).AnalyticsScreen,
  },
  { path: "/import", title: "Import", screen: async () => (await import("@/compliance/import/ImportPage")).ImportPage },
  { path: "/audit", title: "Activity Logs & Audit Trail", screen: activityPage },

  {
    path: "/settings",
    title: "Settings",
    screen: async () => (await import("@/settings/hub/SettingsScreen")).SettingsScreen,
  },
  {
    path: "/settings/access",
    title: "Access",
    screen: async () => (await import("@/settings/access/AccessScreen")).AccessScreen,
  },
  {
    path: "/settings/appearance",
    title: "Appearance",
    screen: async () => (await import("@/settings/appearance/AppearanceScreen")).AppearanceScreen,
  },
  { path: "/settings/audit", title: "Activity log", screen: activityPage },
  {
    path: "/settings/business",
    title: "Business",
    screen: async () => (await import("@/settings/business/BusinessScreen")).BusinessScreen,
  },
  {
    path: "/settings/danger",
    title: "Danger zone",
    screen: async () => (await import("@/settings/danger/DangerScreen")).DangerScreen,
  },
  {
    path: "/settings/data",
    title: "Data and backup",
    screen: async () => (await import("@/settings/data/DataScreen")).DataScreen,
  },
  {
    path: "/settings/help",
    title: "Help and support",
    screen: async () => (await import("@/settings/help/HelpScreen")).HelpScreen,
  },
  {
    path: "/settings/privacy",
    title: "Privacy",
    screen: async () => (await import("@/settings/privacy/PrivacyScreen")).PrivacyScreen,
  },
  {
    path: "/settings/receipt",
    title: "Receipt",
    screen: async () => (await import("@/settings/receipt/ReceiptScreen")).ReceiptScreen,
  },
  {
    path: "/settings/security",
    title: "Security",
    screen: async () => (await import("@/settings/security/SecurityScreen")).SecurityScreen,
  },
  {
    path: "/settings/shortcuts",
    title: "Shortcuts",
    screen: async () => (await import("@/settings/shortcuts/ShortcutsScreen")).ShortcutsScreen,
  },
  {
    path: "/settings/updates",
    title: "Updates",
    screen: async () => (await import("@/settings/updates/UpdatesScreen")).UpdatesScreen,
  },
  {
    path: "/privacy",
    title: "Privacy policy",
    screen: async () => (await import("@/settings/help/PolicyPages")).PrivacyPage,
  },
  { path: "/terms", title: "Terms", screen: async () => (await import("@/settings/help/PolicyPages")).TermsPage },
  {
    path: "/data-policy",
    title: "Data policy",
    screen: async () => (await import("@/settings/help/PolicyPages")).DataPolicyPage,
  },

  { path: "/staff", title: "Staff", screen: staffPage() },
  { path: "/attendance", title: "Attendance", screen: staffPage("attendance") },
  { path: "/leave", title: "Leave", screen: staffPage("leave") },
  {
    path: "/leave/analytics",
    title: "Leave analytics",
    screen: async () => (await import("@/staff/leave-analytics/LeaveAnalyticsPage")).LeaveAnalyticsPage,
  },
  { path: "/salary", title: "Salary", screen: staffPage("salary") },

  {
    path: "/clinic",
    title: "Clinic",
    screen: async () => (await import("@/clinic/centre/ClinicDashboard")).ClinicDashboard,
  },
  { path: "/opd", title: "OPD", screen: async () => (await import("@/clinic/queue/OpdQueuePage")).OpdQueuePage },
  {
    path: "/patients",
    title: "Patients",
    screen: async () => (await import("@/clinic/patients/PatientsPage")).PatientsPage,
  },
  {
    path: "/prescriptions",
    title: "Prescriptions",
    screen: async () => (await import("@/clinic/prescriptions/PrescriptionsPage")).PrescriptionsPage,
  },
  {
    path: "/medical-reports",
    title: "Medical reports",
    screen: async () => (await import("@/clinic/documents/MedicalReportsPage")).MedicalReportsPage,
  },
  {
    path: "/specialty",
    title: "Specialty",
    screen: async () => (await import("@/clinic/specialty/SpecialtyPage")).SpecialtyPage,
  },
  {
    path: "/dispensary",
    title: "Dispensary",
    screen: async () => (await import("@/clinic/dispensary/DispensaryPage")).DispensaryPage,
  },
  {
    path: "/equipment",
    title: "Equipment",
    screen: async () => (await import("@/clinic/equipment/EquipmentPage")).EquipmentPage,
  },
  {
    path: "/recalls",
    title: "Recalls",
    screen: async () => (await import("@/clinic/recalls/RecallsPage")).RecallsPage,
  },

  {
    path: "/classes",
    title: "Classes",
    screen: async () => (await import("@/school/classes/ClassesList")).ClassesPage,
  },
  {
    path: "/timetable",
    title: "Timetable",
    screen: async () => (await import("@/school/timetable/TimetablePage")).TimetablePage,
  },
  {
    path: "/appointments",
    title: "Appointments",
    screen: async () => (await import("@/school/bookings/BookingsPage")).BookingsPage,
  },
  {
    path: "/workshop",
    title: "Workshop",
    screen: async () => (await import("@/school/workshop/WorkshopPage")).WorkshopPage,
  },

  {
    path: "/projects",
    title: "Projects",
    screen: async () => (await import("@/workspace/team/TeamWorkspace")).TeamWorkspace,
  },
  { path: "/deals", title: "Deals", screen: async () => (await import("@/workspace/deals/DealsPage")).DealsPage },
  {
    path: "/lead-finder",
    title: "Lead finder",
    screen: async () => (await import("@/workspace/leads/LeadFinder")).LeadFinder,
  },
  { path: "/news", title: "News", screen: async () => (await import("@/workspace/news/NewsPage")).NewsPage },
  {
    path: "/calculator",
    title: "Calculator",
    screen: async () => (await import("@/workspace/calculator/CalculatorPage")).CalculatorPage,
  },
];
