import {
  Building2,
  Database,
  History,
  Keyboard,
  LifeBuoy,
  Lock,
  type LucideIcon,
  Palette,
  ReceiptIndianRupee,
  RefreshCw,
  ShieldCheck,
  TriangleAlert,
  Users,
} from "lucide-react";
import type { TextKey } from "@/language/texts";

interface Section {
  /** The end of its address, after "/settings/". */
  slug: string;
  /** A key of the dictionary, or the text itself. */
  title: TextKey;
  desc: string;
  icon: LucideIcon;
}

/** The parts of the settings, in the order in which they are listed. */
export const SECTIONS: readonly Section[] = [
  {
    slug: "business",
    title: "db_business",
    desc: "Shop name, address, GSTIN, branches and your UPI QR.",
    icon: Building2,
  },
  { slug: "security", title: "Security", desc: "App PIN, security question, and recovery email.", icon: Lock },
  { slug: "access", title: "ac_staff_access", desc: "Your account and the website connection key.", icon: Users },
  {
    slug: "audit",
    title: "Activity & audit logs",
    desc: "Complete operational history, actor tracking, and data diffs.",
    icon: History,
  },
  {
    slug: "updates",
    title: "upd_title",
    desc: "Check for new versions, install releases, and view build status.",
    icon: RefreshCw,
  },
  {
    slug: "data",
    title: "Data & backup",
    desc: "Cloud backup and restore, plus Excel and file export.",
    icon: Database,
  },
  { slug: "appearance", title: "st_appearance", desc: "Light or dark screen, and the app language.", icon: Palette },
  {
    slug: "shortcuts",
    title: "Keyboard shortcuts",
    desc: "Every shortcut, and your own keys for billing and moving around.",
    icon: Keyboard,
  },
  {
    slug: "receipt",
    title: "st_receipt",
    desc: "Receipt title, footer note and the UPI QR on slips.",
    icon: ReceiptIndianRupee,
  },
  {
    slug: "privacy",
    title: "pr_privacy",
    desc: "Stop cloud sync, or delete your data from our servers.",
    icon: ShieldCheck,
  },
  { slug: "help", title: "st_help", desc: "Policies, where everything is, and who to ask.", icon: LifeBuoy },
  { slug: "danger", title: "st_danger_zone", desc: "Lock the app now, or erase everything.", icon: TriangleAlert },
];

/** The address of a part of the settings. */
export const sectionHref = (slug: string) => `/settings/${slug}`;
