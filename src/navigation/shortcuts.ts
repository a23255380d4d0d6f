/** An action that a key combination starts. */
export interface Shortcut {
  id: string;
  label: string;
  group: "General" | "Billing" | "In forms" | "Go to";
  /** The combination until the owner chooses another one. */
  combo: string;
  /** The page on which the action happens. */
  href?: string;
}

/** Every shortcut there is. When two share a combination, the first one counts. */
export const SHORTCUTS: readonly Shortcut[] = [
  { id: "app.search", label: "Search apps and actions", group: "General", combo: "Ctrl+K" },
  { id: "app.help", label: "Show all shortcuts", group: "General", combo: "Shift+?" },
  { id: "sale.new", label: "New sale at the counter", group: "Billing", combo: "F2", href: "/sales" },
  { id: "invoice.new", label: "New GST invoice", group: "Billing", combo: "F3", href: "/invoices" },
  { id: "purchase.new", label: "New purchase bill", group: "Billing", combo: "F4", href: "/purchases" },
  { id: "order.new", label: "New sales order", group: "Billing", combo: "F6", href: "/orders" },
  { id: "payment.take", label: "Receive a party payment", group: "Billing", combo: "F8", href: "/crm" },
  { id: "form.save", label: "Save the open bill or form", group: "In forms", combo: "Ctrl+S" },
  ...Array.from({ length: 9 }, (_, at): Shortcut => {
    const n = at + 1;
    return { id: `nav.${n}`, label: `Sidebar app ${n}`, group: "Go to", combo: `Alt+${n}` };
  }),
];

/** Shortcuts as they are listed, group by group. */
export const inGroups = (shortcuts: readonly Shortcut[]) =>
  [...new Set(shortcuts.map(({ group }) => group))].map((group) => ({
    group,
    shortcuts: shortcuts.filter((shortcut) => shortcut.group === group),
  }));

/** Combinations that belong to the browser or to moving about in a page, and can never be given to a shortcut. */
export const RESERVED: readonly string[] = [
  "Ctrl+C",
  "Ctrl+V",
  "Ctrl+X",
  "Ctrl+A",
  "Ctrl+Z",
  "Ctrl+Y",
  "Ctrl+W",
  "Ctrl+T",
  "Ctrl+R",
  "Ctrl+Tab",
  "Alt+F4",
  "Tab",
  "Shift+Tab",
  "Enter",
  "Escape",
  "Space",
];

const MODIFIERS = ["Control", "Shift", "Alt", "Meta", "AltGraph", "CapsLock", "Fn"];

type KeyPress = Pick<KeyboardEvent, "key" | "code" | "ctrlKey" | "metaKey" | "altKey" | "shiftKey">;

/**
 * The combination that was pressed, such as "Ctrl+K"; empty while only a modifier is down. Letters and digits go by the
 * place of the key, so that a shortcut also works while the keyboard writes Hindi.
 */
export function comboOf({ key, code, ctrlKey, metaKey, altKey, shiftKey }: KeyPress): string {
  // A browser that fills in a field by itself reports a press without a key.
  if (!key || MODIFIERS.includes(key)) return "";
  const place = /^(?:Key([A-Z])|Digit(\d))$/.exec(code);
  const name = place?.[1] ?? place?.[2] ?? (key === " " ? "Space" : key.length === 1 ? key.toUpperCase() : key);
  return [(ctrlKey || metaKey) && "Ctrl", altKey && "Alt", shiftKey && "Shift", name].filter(Boolean).join("+");
}

/** Each shortcut's combination in this business; an empty one is switched off. */
export function effectiveCombos(own: Readonly<Record<string, string>> = {}): Record<string, string> {
  return Object.fromEntries(SHORTCUTS.map(({ id, combo }) => [id, own[id] ?? combo]));
}

/** Whether a combination can mean nothing else while somebody types. */
export function worksWhileTyping(combo: string): boolean {
  return /Ctrl\+|Alt\+|(^|\+)F[1-9]\d?$/.test(combo);
}
