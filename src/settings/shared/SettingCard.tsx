import { type FormEvent, type ReactNode, useId } from "react";
import { cn } from "@/base/classNames";
import { Card } from "@/kit/Card";
import { OutcomeNote, type Said } from "./OutcomeNote";

interface SettingCardProps {
  icon: ReactNode;
  title: ReactNode;
  /** Stands after the title: how things are. */
  badge?: ReactNode;
  sub?: ReactNode;
  /** Stands at the right end of the heading. */
  action?: ReactNode;
  /** What it does cannot be undone. */
  isDangerous?: boolean;
  /** Stands last. */
  said?: Said | null;
  /** Makes the card a form. */
  onSubmit?: () => void;
  children?: ReactNode;
}

/** One subject of a section, under its heading. */
export function SettingCard(props: SettingCardProps) {
  const { icon, title, badge, sub, action, isDangerous, said, onSubmit, children } = props;
  const id = useId();
  function submit(event: FormEvent) {
    event.preventDefault();
    onSubmit?.();
  }
  const form = onSubmit && { noValidate: true, onSubmit: submit };
  return (
    <Card as={form ? "form" : "section"} className="grid grid-cols-1 gap-4" aria-labelledby={id} {...form}>
      <header className="grid gap-1.5">
        <div className="flex items-center gap-3">
          <span className={cn("avatar", isDangerous && "bg-neg-soft text-neg")}>{icon}</span>
          <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-2 gap-y-1">
            <h2 id={id} className={cn("title wrap-anywhere", isDangerous && "text-neg")}>
              {title}
            </h2>
            {badge}
          </div>
          {action && <div className="-my-1 flex flex-none items-center">{action}</div>}
        </div>
        {sub && <p className="small">{sub}</p>}
      </header>
      {children}
      {said && <OutcomeNote {...said} />}
    </Card>
  );
}
