/** The modules that a staff member can be permitted. */
export const MODULES = [
  { key: "home", label: "Dashboard" },
  { key: "sales", label: "Sales" },
  { key: "deals", label: "Deals" },
  { key: "staff", label: "Staff" },
  { key: "attendance", label: "Attendance" },
  { key: "leave", label: "Leave" },
  { key: "salary", label: "Salary" },
  { key: "bookings", label: "Bookings" },
  { key: "invoices", label: "Invoices" },
  { key: "calculator", label: "Calculator" },
  { key: "reports", label: "Reports" },
  { key: "crm", label: "CRM" },
  { key: "projects", label: "Projects" },
  { key: "audit", label: "Activity Logs" },
  { key: "undo", label: "Undo entries" },
] as const;
