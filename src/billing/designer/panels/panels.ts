import {
  Building2,
  Columns2,
  CreditCard,
  FileText,
  FilePenLine,
  type LucideIcon,
  Palette,
  Percent,
  SlidersVertical,
  Sparkles,
  Users,
} from "lucide-react";
import type { ComponentType } from "react";
import type { SectionId } from "../sections";
import { BusinessPanel, PaymentsPanel, TermsPanel } from "./contentPanels";
import type { PanelProps } from "./controls";
import { ItemsPanel, StylePanel } from "./lookPanels";
import { ChargesPanel, CustomerPanel, MetaPanel, TaxesPanel } from "./samplePanels";
import { TemplatesPanel } from "./TemplatesPanel";

/** The icon and the controls of each section. */
export const PANELS: Record<SectionId, { Icon: LucideIcon; Panel: ComponentType<PanelProps> }> = {
  business: { Icon: Building2, Panel: BusinessPanel },
  customer: { Icon: Users, Panel: CustomerPanel },
  meta: { Icon: FileText, Panel: MetaPanel },
  items: { Icon: Columns2, Panel: ItemsPanel },
  taxes: { Icon: Percent, Panel: TaxesPanel },
  discounts: { Icon: SlidersVertical, Panel: ChargesPanel },
  payments: { Icon: CreditCard, Panel: PaymentsPanel },
  terms: { Icon: FilePenLine, Panel: TermsPanel },
  style: { Icon: Palette, Panel: StylePanel },
  templates: { Icon: Sparkles, Panel: TemplatesPanel },
};
