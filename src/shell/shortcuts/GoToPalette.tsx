import { type KeyboardEvent, useId, useLayoutEffect, useRef, useState } from "react";
import { inputCls } from "@/kit/Field";
import { Modal } from "@/kit/Modal";
import type { NavItem } from "@/navigation/navItem";
import { Kbd } from "@/navigation/Kbd";
import { SHORTCUTS } from "@/navigation/shortcuts";

interface GoToPaletteProps {
  nav: readonly NavItem[];
  combos: Readonly<Record<string, string>>;
  onClose: () => void;
  onShortcut: (id: string, href: string) => void;
  onPage: (href: string) => void;
  onList: () => void;
}

interface Entry {
  id: string;
  label: string;
  combo?: string;
  pick: () => void;
}

/** Finds an action or a page by a few letters of its name. */
export function GoToPalette({ nav, combos, onClose, onShortcut, onPage, onList }: GoToPaletteProps) {
  const [query, setQuery] = useState("");
  const [selected, setSelected] = useState(0);
  const id = useId();
  const list = useRef<HTMLDivElement>(null);

  const actions = SHORTCUTS.flatMap(({ id: shortcut, label, href }): Entry[] =>
    href ? [{ id: shortcut, label, combo: combos[shortcut], pick: () => onShortcut(shortcut, href) }] : [],
  );
  const pages = nav.map(({ href, label }, at): Entry => ({
    id: href,
    label,
    combo: combos[`nav.${at + 1}`],
    pick: () => onPage(href),
  }));
  const help: Entry = { id: "app.help", label: "Show all shortcuts", combo: combos["app.help"], pick: onList };
  const wanted = query.trim().toLowerCase();
  const found = [...actions, ...pages, help].filter(({ label }) => label.toLowerCase().includes(wanted));

  useLayoutEffect(() => {
    list.current?.querySelector('[aria-selected="true"]')?.scrollIntoView({ block: "nearest" });
  }, [selected]);

  const pick = (entry: Entry | undefined) => {
    if (!entry) return;
    onClose();
    entry.pick();
  };
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing) return;
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (step) setSelected(Math.max(0, Math.min(selected + step, found.length - 1)));
    else if (event.key === "Enter") pick(found[selected]);
    else return;
    event.preventDefault();
  };

  return (
    <Modal open onClose={onClose} title="Go to">
      <input
        className={inputCls}
        // eslint-disable-next-line jsx-a11y/prefer-tag-over-role
        role="combobox"
        aria-label="Search apps and actions"
        aria-expanded={found.length > 0}
        aria-controls={`${id}list`}
        aria-activedescendant={found[selected] && `${id}${selected}`}
        aria-autocomplete="list"
        autoComplete="off"
        data-autofocus
        placeholder="Type an app or action…"
        value={query}
        onChange={(event) => {
          setQuery(event.target.value);
          setSelected(0);
        }}
        onKeyDown={onKeyDown}
      />
      {found.length === 0 && <p className="py-6 text-center text-muted">Nothing matches.</p>}
      {/* eslint-disable-next-line jsx-a11y/prefer-tag-over-role */}
      <div ref={list} id={`${id}list`} role="listbox" aria-label="Go to" className="palette">
        {found.map((entry, at) => (
          // The field above keeps the focus and handles the keys.
          // eslint-disable-next-line jsx-a11y/click-events-have-key-events
          <div
            key={entry.id}
            id={`${id}${at}`}
            // eslint-disable-next-line jsx-a11y/prefer-tag-over-role
            role="option"
            tabIndex={-1}
            aria-selected={at === selected}
            className="opt"
            onMouseMove={() => setSelected(at)}
            onClick={() => pick(entry)}
          >
            <span className="cut flex-1">{entry.label}</span>
            {entry.combo && <Kbd combo={entry.combo} />}
          </div>
        ))}
      </div>
    </Modal>
  );
}
