import { useEffect, useRef } from "react";
import { Segmented } from "@/kit/Segmented";
import { PANELS } from "./panels/panels";
import { DESIGNER_SECTIONS, type Mode } from "./sections";
import type { Designer } from "./useDesigner";

const DOCUMENT_TABS: { value: Mode; label: string }[] = [
  { value: "invoice", label: "Tax Invoice" },
  { value: "bill", label: "Bill of Supply" },
  { value: "receipt", label: "Thermal POS" },
];

const SECTION_TABS = DESIGNER_SECTIONS.map(({ id, label }) => {
  const { Icon } = PANELS[id];
  return {
    value: id,
    label: (
      <>
        <Icon className="size-4" />
        {label}
      </>
    ),
    badge: id === "templates" ? "Curated" : undefined,
  };
});

/** The tabs of the three documents and of the ten sections. */
export function TabBar({ designer: { mode, section, showMode, showSection } }: { designer: Designer }) {
  const bar = useRef<HTMLElement>(null);
  // The row is longer than the window. With the open tab in its middle, the next ones are always in reach.
  useEffect(() => {
    const tab = bar.current?.querySelector(".seg-light > [aria-selected=true]");
    tab?.scrollIntoView({ inline: "center", block: "nearest" });
  }, [section]);

  return (
    <nav ref={bar} className="designer-bar designer-tabs" aria-label="Designer document and section navigation">
      <Segmented label="Document" options={DOCUMENT_TABS} value={mode} onChange={showMode} />
      <Segmented className="seg-light" label="Section" options={SECTION_TABS} value={section} onChange={showSection} />
    </nav>
  );
}
