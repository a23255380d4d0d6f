/** The apps that can be switched on and off, in the order in which they are listed. */
export const APP_CATALOG = [
  {
    id: "sales",
    name: "Sales & Billing POS",
    href: "/sales",
    tagline: "Instant checkout, thermal printing, and digital WhatsApp bills in 2 seconds.",
  },
  {
    id: "inventory",
    name: "Inventory & Stock",
    href: "/inventory",
    tagline: "Real-time stock ledger, batch tracking, low-stock alerts, and cost margins.",
  },
  {
    id: "scanner",
    name: "Barcode Scanner & Sell",
    href: "/scan",
    tagline: "Fast barcode & QR camera scanner for speed checkouts and quick stock lookups.",
  },
  {
    id: "bom",
    name: "Bill of Materials & Recipes",
    href: "/recipes",
    tagline: "Map raw ingredients to finished products — automatic stock deduction per unit produced.",
  },
  {
    id: "crm",
    name: "Customer Khata & CRM",
    href: "/crm",
    tagline: "Track customer credit (udhar), transaction history, reminders, and lead pipeline.",
  },
  {
    id: "expenses",
    name: "Expenses & Cashflow",
    href: "/expenses",
    tagline: "Record operational expenses, vendor payouts, utility bills, and daily net profit.",
  },
  {
    id: "staff",
    name: "Staff & Attendance",
    href: "/staff",
    tagline: "Daily punch-in, biometric/PIN attendance, advance loans, and monthly payroll calculation.",
  },
  {
    id: "school",
    name: "Students & Academic Classes",
    href: "/school",
    tagline: "Complete student directory, section batches, timetable, and fee installment receipts.",
  },
  {
    id: "appointments",
    name: "Appointments & Bookings",
    href: "/appointments",
    tagline: "Time slot calendar, doctor/stylist scheduling, and client visit reminders.",
  },
  {
    id: "deals",
    name: "Deals & Retainers",
    href: "/deals",
    tagline: "Kanban pipeline for proposals, project milestones, retainers, and contracts.",
  },
  {
    id: "reports",
    name: "Financial Reports & Tax",
    href: "/reports",
    tagline: "P&L summaries, tax liability reports, top-selling items, and ledger exports.",
  },
  {
    id: "jewellery",
    name: "Jewellery Counter & Rate Board",
    href: "/jewellery",
    tagline: "Weight, purity, making & wastage billing with live gold/silver rates and old-gold exchange.",
  },
  {
    id: "opd",
    name: "OPD Queue & Tokens",
    href: "/opd",
    tagline: "Live walk-in token desk, chamber calling, and vital signs triage radar with high-risk warning badges.",
  },
  {
    id: "patients",
    name: "Patients Directory & EHR",
    href: "/patients",
    tagline: "Central patient case sheets, chronic medical history, emergency contacts, and allergy alerts.",
  },
  {
    id: "prescriptions",
    name: "Digital Rx Pad",
    href: "/prescriptions",
    tagline: "Prescription pad with structured dosage (1-0-1), lab tests, advice, and printable Rx letterhead.",
  },
  {
    id: "medicalReports",
    name: "Medical Reports & Certs",
    href: "/medical-reports",
    tagline: "Consultation summaries, fitness & sickness certificates, specialist referrals, and procedure notes.",
  },
  {
    id: "specialty",
    name: "Specialty Workspaces",
    href: "/specialty",
    tagline: "Interactive 32-tooth odontogram, bilateral eye refraction table (OD/OS), Derm, Physio, and Gynae ANC.",
  },
  {
    id: "dispensary",
    name: "In-House Dispensary",
    href: "/dispensary",
    tagline: "Medicine stock inventory, batch tracking, automated 60-day expiry radar, and counter dispensing.",
  },
  {
    id: "equipment",
    name: "Medical Equipment & Assets",
    href: "/equipment",
    tagline: "Diagnostic devices, autoclaves, calibration schedules, maintenance alerts, and vendor contacts.",
  },
  {
    id: "recalls",
    name: "Clinical Tasks & Recalls",
    href: "/recalls",
    tagline: "Patient recall reminders (HbA1c review, suture removal, follow-ups) and lab report reviews.",
  },
  {
    id: "clinic",
    name: "Clinic Command Centre",
    href: "/clinic",
    tagline: "Unified clinical command centre with live OPD analytics, app launcher, and facility settings.",
  },
  {
    id: "invoices",
    name: "GST Invoices & Estimates",
    href: "/invoices",
    tagline: "Professional GST tax invoices, thermal slips, bill formats, and payment receipts.",
  },
  {
    id: "purchases",
    name: "Purchases & Suppliers",
    href: "/purchases",
    tagline: "Enter supplier bills: stock goes up, cost price updates, and you see what each supplier is owed.",
  },
  {
    id: "orders",
    name: "Sales Orders & Salesman Routes",
    href: "/orders",
    tagline:
      "Book party orders, bill them in one tap (part supply too), plan each salesman's daily route and see their collection.",
  },
  {
    id: "projects",
    name: "Project Management & Tasks",
    href: "/projects",
    tagline: "Kanban task boards, milestones, deadlines, and project deliverables tracking.",
  },
  {
    id: "audit",
    name: "Activity Logs & Audit Trail",
    href: "/audit",
    tagline: "Trace all business activities, invoice edits, stock adjustments, and staff logins.",
  },
  {
    id: "news",
    name: "Market Intelligence & News",
    href: "/news",
    tagline: "Real-time industry updates, regulatory announcements, and financial news.",
  },
] as const;

export type App = (typeof APP_CATALOG)[number];

/** What a business goes without while an app is off. */
export const APP_MISS_TEXTS: Readonly<Record<App["id"], string>> = {
  sales: "You won't have instant counter checkout, cash register drawer tracking, or thermal/WhatsApp receipts.",
  inventory: "You won't have real-time stock counts, low-stock warnings, cost margins, or inventory value audits.",
  scanner:
    "Camera and USB barcode scanning will be disabled — you will have to search every product by typing its name manually.",
  bom: "Automatic deduction of raw materials when finished items are prepared will be disabled; batch production cost won't be calculated.",
  crm: "Customer credit (udhar) tracking, payment histories, and 1-click WhatsApp payment reminders will be disabled.",
  expenses: "Daily petty cash, rent, utility bills, and automated net profit calculation will not be tracked.",
  staff:
    "Staff attendance punch-in, advance salary loans, and automatic monthly salary slip calculations will be disabled.",
  school: "Student admissions, section batches, fee installment receipts, and class timetables will be unavailable.",
  appointments:
    "Time-slot booking calendar, stylist/doctor scheduling, and double-booking protection will be disabled.",
  deals: "Proposals, retainer contracts, and monthly cashflow pipeline forecasting will not be available.",
  reports:
    "Automated Profit & Loss statements, top-selling analytics, and one-click CA/tax ledger exports will be disabled.",
  jewellery:
    "Weight, purity and making-charge billing, the live metal rate board, and old-gold exchange will be unavailable.",
  opd: "OPD patient queue tokens, live chamber calling, and triage vital signs alerts will be disabled.",
  patients: "Central patient directory, comprehensive medical history, and allergy alerts will not be tracked.",
  prescriptions: "Digital prescription writer with structured dosage (1-0-1) and printable Rx pad will be disabled.",
  medicalReports:
    "Medical fitness certificates, specialist referral letters, and clinical procedure notes will not be available.",
  specialty:
    "Specialty desks (Dental 32-tooth odontogram, Eye refraction table, Derm, Physio, Gynae ANC) will be disabled.",
  dispensary: "In-house medicine dispensing, batch tracking, and 60-day expiry radar will be disabled.",
  equipment: "Medical device register, calibration schedules, and maintenance alerts will be disabled.",
  recalls: "Clinical follow-up tasks and patient recall reminders (HbA1c review, suture removal) will be disabled.",
  clinic: "Central clinic command centre overview will be hidden.",
  invoices: "B2B GST tax invoice generation and customizable print formats will be disabled.",
  purchases:
    "You won't record supplier bills, so stock-in, cost price changes and what you owe suppliers stay off the books.",
  orders:
    "Party orders, part deliveries, salesman routes and salesman-wise collection won't be tracked; orders stay on paper or WhatsApp.",
  projects: "Task tracking, milestone boards, and project deliverables will be disabled.",
  audit: "Detailed activity audit trail and mistake investigation logs will not be recorded.",
  news: "Curated business news and tax regulatory feed will be hidden.",
};
