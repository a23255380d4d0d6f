import { Check, Lock } from "lucide-react";
import type { MouseEvent } from "react";
import { Badge } from "@/kit/Badge";
import { TYPE_ICONS } from "../types/typeIcons";
import { shake } from "./stepMotion";

interface BusinessTypeCardProps {
  type: keyof typeof TYPE_ICONS;
  title: string;
  sub: string;
  active?: boolean;
  /** Why it can't be chosen yet; the card then only shakes its head. */
  locked?: string;
}

/** A kind of business to choose. */
export function BusinessTypeCard({ type, title, sub, active = false, locked }: BusinessTypeCardProps) {
  const Icon = TYPE_ICONS[type];
  const press = ({ currentTarget }: MouseEvent<HTMLElement>) => {
    if (locked) shake(currentTarget);
  };
  return (
    <button
      type="button"
      className="wiz-type"
      aria-pressed={active}
      // Not `disabled`, which would swallow the press that it answers with a shake.
      aria-disabled={locked ? true : undefined}
      onClick={press}
    >
      <span className="tile">
        <Icon />
      </span>
      <span className="grid gap-0.5">
        <b className="text-md">{title}</b>
        <span className="small">{sub}</span>
      </span>
      {locked ? (
        <Badge>
          <Lock />
          {locked}
        </Badge>
      ) : (
        <span className="tick">{active && <Check className="i-s" />}</span>
      )}
    </button>
  );
}
