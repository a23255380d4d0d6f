import { ChevronLeft, ChevronRight } from "lucide-react";
import { Btn } from "@/kit/Btn";
import { PANELS } from "./panels/panels";
import { DESIGNER_SECTIONS } from "./sections";
import type { Designer } from "./useDesigner";

/** The open section with its controls, and the way to its neighbours. */
export function ControlPanel({ designer }: { designer: Designer }) {
  const count = DESIGNER_SECTIONS.length;
  const at = DESIGNER_SECTIONS.findIndex(({ id }) => id === designer.section);
  const { id, label, desc } = DESIGNER_SECTIONS[at];
  const { Icon, Panel } = PANELS[id];
  const go = (by: number) => designer.showSection(DESIGNER_SECTIONS[(at + by + count) % count].id);

  return (
    <section className="designer-panel" aria-label={label}>
      <header className="designer-bar">
        <Icon className="text-accent" />
        <div className="min-w-0 flex-1">
          <h2 className="font-bold">{label}</h2>
          <p className="small">{desc}</p>
        </div>
        <div className="flex items-center">
          <span className="small me-1 whitespace-nowrap">
            {at + 1} / {count}
          </span>
          <Btn tone="icon" title="Previous section" aria-label="Previous section" onClick={() => go(-1)}>
            <ChevronLeft />
          </Btn>
          <Btn tone="icon" title="Next section" aria-label="Next section" onClick={() => go(1)}>
            <ChevronRight />
          </Btn>
        </div>
      </header>
      <div key={id} className="designer-fields">
        <Panel designer={designer} />
      </div>
    </section>
  );
}
