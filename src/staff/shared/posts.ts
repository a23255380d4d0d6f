import {
  Bike,
  Briefcase,
  Calculator,
  ChefHat,
  ClipboardCheck,
  HandHelping,
  type LucideIcon,
  Route,
  ScanBarcode,
  ShieldCheck,
  Sparkles,
  Truck,
} from "lucide-react";

/** The posts that the staff form offers. A member's post is one of these names, or whatever the owner typed. */
export const POSTS: readonly { name: string; icon: LucideIcon }[] = [
  { name: "Cashier", icon: ScanBarcode },
  { name: "Manager", icon: Briefcase },
  { name: "Assistant", icon: HandHelping },
  { name: "Delivery Boy", icon: Bike },
  { name: "Cook", icon: ChefHat },
  { name: "Guard", icon: ShieldCheck },
  { name: "Cleaner", icon: Sparkles },
  { name: "Accountant", icon: Calculator },
  { name: "Driver", icon: Truck },
  { name: "Supervisor", icon: ClipboardCheck },
  { name: "Salesman", icon: Route },
];

/** The icon of a post, however it was capitalised; a post of the owner's own has none. */
export const postIcon = (post = ""): LucideIcon | undefined =>
  POSTS.find(({ name }) => name.toLowerCase() === post.trim().toLowerCase())?.icon;
