import { Modal } from "@/kit/Modal";
import type { NavItem } from "@/navigation/navItem";
import { Kbd } from "@/navigation/Kbd";
import { inGroups, type Shortcut } from "@/navigation/shortcuts";

/** Every shortcut with the keys that start it in this business. */
export function ShortcutList({
  nav,
  shortcuts,
  combos,
  onClose,
}: {
  nav: readonly NavItem[];
  shortcuts: readonly Shortcut[];
  combos: Readonly<Record<string, string>>;
  onClose: () => void;
}) {
  const labelOf = ({ id, label }: Shortcut) => {
    const entry = id.startsWith("nav.") ? nav[Number(id.slice(4)) - 1] : undefined;
    return entry ? `Go to ${entry.label}` : label;
  };
  return (
    <Modal open onClose={onClose} title="Keyboard shortcuts">
      {inGroups(shortcuts).map(({ group, shortcuts: own }) => (
        <section key={group} className="mb-4">
          <h3 className="cap mb-1">{group}</h3>
          <dl className="rows">
            {own.map((shortcut) => (
              <div key={shortcut.id} className="flex items-center justify-between gap-3 py-1.5">
                <dt>{labelOf(shortcut)}</dt>
                <dd>
                  <Kbd combo={combos[shortcut.id]!} />
                </dd>
              </div>
            ))}
          </dl>
        </section>
      ))}
      <p className="small">
        Change any of these in Settings → Keyboard shortcuts. Esc closes a dialog, Tab moves between fields, Enter
        picks.
      </p>
    </Modal>
  );
}
