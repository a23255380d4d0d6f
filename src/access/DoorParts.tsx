import "./access.css";
import type { ReactNode } from "react";
import { Logo } from "@/kit/Logo";
import { Select } from "@/kit/Select";
import { LANGS } from "@/language/languages";
import { useBiz } from "@/store/useBiz";

interface DoorCardProps {
  title: ReactNode;
  sub?: ReactNode;
  /** Stands between the logo and the title. */
  badge?: ReactNode;
  children: ReactNode;
  /** Stands below the card. */
  foot?: ReactNode;
}

/** The whole page of a screen before an open business. */
export function DoorCard({ title, sub, badge, children, foot }: DoorCardProps) {
  return (
    <main className="lock">
      <div className="card door">
        <Logo alt="" />
        {badge}
        <h1>{title}</h1>
        {sub && <p className="muted door-sub">{sub}</p>}
        {children}
      </div>
      {foot}
    </main>
  );
}

/** Fields and their main button, as rows of the card. */
export function DoorForm({ onSubmit, children }: { onSubmit: () => unknown; children: ReactNode }) {
  return (
    <form
      className="contents"
      noValidate
      onSubmit={(event) => {
        event.preventDefault();
        onSubmit();
      }}
    >
      {children}
    </form>
  );
}

/** What went wrong; nothing while all is well. */
export function ErrorLine({ children }: { children?: string }) {
  return children ? (
    <p className="error text-sm" role="alert">
      {children}
    </p>
  ) : null;
}

export function LanguageChoice({ label }: { label: string }) {
  const lang = useBiz((state) => state.lang);
  const setLang = useBiz((state) => state.setLang);
  return (
    <label className="lang">
      <span className="muted">{label}</span>
      <Select
        aria-label="Language"
        value={lang}
        onChange={setLang}
        options={LANGS.map(({ code, label: name }) => ({ value: code, label: name }))}
      />
    </label>
  );
}
