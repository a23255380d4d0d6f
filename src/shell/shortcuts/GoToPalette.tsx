import { useState } from "react";
import { Modal } from "@/kit/Modal";
import { Suggestion, SuggestionList } from "@/kit/Suggestions";
import { TextInput } from "@/kit/TextField";
import { useSuggestions } from "@/kit/useSuggestions";
import type { NavItem } from "@/navigation/navItem";
import { Kbd } from "@/navigation/Kbd";
import type { Shortcut } from "@/navigation/shortcuts";

interface GoToPaletteProps {
  /** The entries of the side menu, as Alt and a digit open them. */
  nav: readonly NavItem[];
  /** All that this person may use. */
  pages: readonly NavItem[];
  shortcuts: readonly Shortcut[];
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
export function GoToPalette({ nav, pages, shortcuts, combos, onClose, onShortcut, onPage, onList }: GoToPaletteProps) {
  const [query, setQuery] = useState("");

  const actions = shortcuts.flatMap(({ id: shortcut, label, href }): Entry[] =>
    href ? [{ id: shortcut, label, combo: combos[shortcut], pick: () => onShortcut(shortcut, href) }] : [],
  );
  // In the order of the menu, then the others, to which no digit leads.
  const places = [...new Set([...nav, ...pages])].map(({ href, label }, at): Entry => ({
    id: href,
    label,
    combo: nav[at] && combos[`nav.${at + 1}`],
    pick: () => onPage(href),
  }));
  const help: Entry = { id: "app.help", label: "Show all shortcuts", combo: combos["app.help"], pick: onList };
  const wanted = query.trim().toLowerCase();
  const found = [...actions, ...places, help].filter(({ label }) => label.toLowerCase().includes(wanted));

  const { field, list, entry } = useSuggestions({
    entries: found,
    restartOn: query,
    onChoose({ pick }) {
      onClose();
      pick();
    },
  });

  return (
    <Modal open onClose={onClose} title="Go to">
      <TextInput
        {...field}
        aria-label="Search apps and actions"
        data-autofocus
        placeholder="Type an app or action…"
        value={query}
        onChange={setQuery}
      />
      <SuggestionList
        {...list}
        label="Go to"
        className="-mx-2 mt-3 max-h-[50dvh]"
        note={found.length === 0 && "Nothing matches."}
      >
        {found.map(({ id, label, combo }, place) => (
          <Suggestion key={id} {...entry(place)}>
            <span className="cut flex-1">{label}</span>
            {combo && <Kbd combo={combo} />}
          </Suggestion>
        ))}
      </SuggestionList>
    </Modal>
  );
}
