import { Banknote, CalendarCheck, CalendarOff, FileChartColumn, LayoutDashboard, Users, Wallet } from "lucide-react";

/** The tabs of the staff screen, in the order of the strip. */
export const TAB_ICONS = {
  overview: LayoutDashboard,
  directory: Users,
  attendance: CalendarCheck,
  leave: CalendarOff,
  salary: Banknote,
  advances: Wallet,
  reports: FileChartColumn,
};

export type StaffTab = keyof typeof TAB_ICONS;

export const TABS = Object.keys(TAB_ICONS) as StaffTab[];

/** The tab that an address asks for; Overview for anything else. */
export const tabNamed = (name: string | null): StaffTab => TABS.find((tab) => tab === name) ?? "overview";
