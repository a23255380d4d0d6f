import type { ComponentType } from "react";
import { ClinicHome } from "@/clinic/shared/ClinicHome";
import { CoachingHome } from "@/school/shared/CoachingHome";
import { type Layout, layoutFor } from "@/store/profile/businessType";
import { useBiz } from "@/store/useBiz";
import { HomeDashboard } from "./HomeDashboard";
import { JewelleryHome } from "./JewelleryHome";
import { SchoolPlaceholder } from "./SchoolPlaceholder";

const HOMES: Record<Layout, ComponentType> = {
  default: HomeDashboard,
  salon: HomeDashboard,
  clinic: ClinicHome,
  coaching: CoachingHome,
  jewellery: JewelleryHome,
  school: SchoolPlaceholder,
};

/** The page /: the home that suits this kind of business. */
export function HomePage() {
  const Home = HOMES[useBiz((state) => layoutFor(state.business))];
  // Figures follow their records a moment later; those of another business must not stay meanwhile.
  return <Home key={useBiz((state) => state.activeBizId)} />;
}
