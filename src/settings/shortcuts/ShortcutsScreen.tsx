import { Keyboard } from "lucide-react";
import { Btn } from "@/kit/Btn";
import { useT } from "@/language/useT";
import { Kbd } from "@/navigation/Kbd";
import { effectiveCombos, inGroups, type Shortcut, SHORTCUTS } from "@/navigation/shortcuts";
import { useBiz } from "@/store/useBiz";
import { SectionShell } from "../shared/SectionShell";
import { SettingCard } from "../shared/SettingCard";
import { type Editing, useCapture } from "./useCapture";

/** The page /settings/shortcuts: every shortcut, and the owner's own keys for it. */
export function ShortcutsScreen() {
  const own = useBiz((state) => state.shortcuts);
  const resetShortcuts = useBiz((state) => state.resetShortcuts);
  const [editing, setEditing] = useCapture();
  const changed = Object.keys(own).length;

  function resetAll() {
    resetShortcuts();
    setEditing(null);
  }

  return (
    <SectionShell title="Keyboard shortcuts" sub="Run the counter without a mouse. Change any key below.">
      <SettingCard
        icon={<Keyboard />}
        title="All shortcuts"
        action={
          <Btn tone="ghost" disabled={changed === 0} onClick={resetAll}>
            Reset all{changed > 0 && ` (${changed})`}
          </Btn>
        }
      >
        <p className="text-ink-2">
          Press <Kbd combo={effectiveCombos(own)["app.help"] || "Shift+?"} /> anywhere to see this list. In a form, Tab
          moves to the next field, Enter picks a suggestion, Esc closes.
        </p>
        {inGroups(SHORTCUTS).map(({ group, shortcuts }) => (
          <section key={group}>
            <h3 className="cap mb-1">{group}</h3>
            <ul className="rows">
              {shortcuts.map((shortcut) => (
                <ShortcutRow
                  key={shortcut.id}
                  shortcut={shortcut}
                  own={own[shortcut.id]}
                  editing={editing?.id === shortcut.id ? editing : null}
                  setEditing={setEditing}
                />
              ))}
            </ul>
          </section>
        ))}
        <p className="small mt-4">
          Sidebar app 1–9 follow the order of your sidebar (Settings → Appearance changes it). Shortcuts are saved with
          this business.
        </p>
      </SettingCard>
    </SectionShell>
  );
}

interface ShortcutRowProps {
  shortcut: Shortcut;
  /** The owner's own keys, if any. */
  own: string | undefined;
  editing: Editing;
  setEditing: (editing: Editing) => void;
}

function ShortcutRow({ shortcut: { id, label, combo }, own, editing, setEditing }: ShortcutRowProps) {
  const t = useT();
  const setShortcut = useBiz((state) => state.setShortcut);
  const outcome = editing?.outcome;
  const isWaiting = editing !== null && !outcome;

  function reset() {
    setShortcut(id, null);
    if (editing) setEditing(null);
  }

  return (
    <li className="flex flex-wrap items-center justify-end gap-x-2 py-1">
      <div className="min-w-0 flex-1 basis-28">
        {label}
        {own !== undefined && <p className="small">Default: {combo}</p>}
      </div>
      <div className="flex items-center gap-1">
        {isWaiting ? (
          <output className="small">Press keys… (Esc cancel, Delete off)</output>
        ) : (
          <Kbd combo={own ?? combo} />
        )}
        <Btn
          tone="quiet"
          aria-label={`${t("ob_change")} shortcut for ${label}`}
          onClick={() => setEditing(isWaiting ? null : { id })}
        >
          {isWaiting ? t("cancel") : t("ob_change")}
        </Btn>
        {own !== undefined && !isWaiting && (
          <Btn tone="quiet" aria-label={`Reset ${label} to default`} onClick={reset}>
            Reset
          </Btn>
        )}
      </div>
      {outcome?.message && (
        <p
          role={outcome.isRefusal ? "alert" : "status"}
          className={`w-full pb-1 text-xs ${outcome.isRefusal ? "neg" : "pos"}`}
        >
          {outcome.message}
        </p>
      )}
    </li>
  );
}
