import { Check } from "lucide-react";
import { useT } from "@/language/useT";
import "./swatches.css";

/** The colours that a bill is offered in, each with the key of its name. */
const QUICK_ACCENTS = [
  { colour: "#0f2e28", name: "dz_pine" },
  { colour: "#0e7a4f", name: "dz_moss" },
  { colour: "#b23a0a", name: "dz_clay" },
  { colour: "#1d4ed8", name: "dz_ink_blue" },
  { colour: "#7c2d12", name: "dz_brown" },
  { colour: "#000000", name: "dz_black" },
] as const;

/** The accent colour of a bill, chosen with one press. */
export function Swatches({ value, onChange }: { value: string; onChange: (colour: string) => void }) {
  const t = useT();
  return (
    <div className="swatches">
      {QUICK_ACCENTS.map(({ colour, name }) => (
        <button
          key={colour}
          type="button"
          title={t(name)}
          aria-label={t(name)}
          aria-pressed={colour === value.toLowerCase()}
          onClick={() => onChange(colour)}
        >
          <span style={{ background: colour }}>{colour === value.toLowerCase() && <Check />}</span>
        </button>
      ))}
    </div>
  );
}
