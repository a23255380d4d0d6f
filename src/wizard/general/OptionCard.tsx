import { Check, type LucideIcon } from "lucide-react";
import type { ReactNode } from "react";

interface OptionCardProps {
  icon?: LucideIcon;
  title: ReactNode;
  tagline?: string;
  text: string;
  isChosen: boolean;
  onChoose: () => void;
}

/** One of several things to choose from, with a few words about it. */
export function OptionCard({ icon: Icon, title, tagline, text, isChosen, onChoose }: OptionCardProps) {
  return (
    <button type="button" className="wiz-type" aria-pressed={isChosen} onClick={onChoose}>
      {Icon && (
        <span className="tile">
          <Icon />
        </span>
      )}
      <span className="words">
        <b>{title}</b>
        {tagline && <span className="text-sm font-medium">{tagline}</span>}
        <span className="small">{text}</span>
      </span>
      <span className="tick">{isChosen && <Check className="i-s" />}</span>
    </button>
  );
}
