import {
  Briefcase,
  Factory,
  Gem,
  GraduationCap,
  Layers,
  type LucideIcon,
  Scissors,
  Stethoscope,
  Store,
  Truck,
  Utensils,
} from "lucide-react";
import type { BUSINESS_TYPES } from "./businessTypes";

/** The picture of each kind of business. */
export const TYPE_ICONS: Readonly<Record<(typeof BUSINESS_TYPES)[number]["id"], LucideIcon>> = {
  retail: Store,
  wholesale: Truck,
  manufacturer: Factory,
  restaurant: Utensils,
  school: GraduationCap,
  services: Briefcase,
  clinic: Stethoscope,
  salon: Scissors,
  jewellery: Gem,
  custom: Layers,
};
