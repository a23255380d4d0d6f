import { type Fields, list, record, text } from "../http/input.ts";
import { badInput } from "../http/refusal.ts";
import type { Catalogue } from "./links.ts";

const MODES: unknown[] = ["cash", "upi", "cheque"];
const STALE = "is no longer on this link. Load the page again.";

/** What a form of the public page says, held against the link's catalogue. The sender reads the refusals. */
export function readForm(form: Fields, { kind, lid, label, parties, items }: Catalogue) {
  const party = parties.find(({ id }) => id === form.partyId);
  if (!party) throw badInput(`This party ${STALE}`);
  const note = text(form.note ?? "", "The note", 500).trim();
  const sent = { partyId: party.id, via: { lid, kind, label, partyName: party.name }, ...(note && { note }) };

  if (form.type === "order") return { type: "order", ...sent, items: readLines(form.items, items) };
  if (form.type !== "collection" || kind !== "salesman") throw badInput("This link takes no such entry.");
  if (!MODES.includes(form.mode)) throw badInput("Choose cash, UPI or cheque.");
  const ref = text(form.ref ?? "", "The reference", 60).trim();
  const amount = figure(form.amount, "The amount", 0.01, 1_000_000_000);
  return { type: "collection", ...sent, amount, mode: form.mode, ...(ref && { ref }) };
}

function readLines(value: unknown, items: Catalogue["items"]) {
  const lines = list(value, "The order", 1000);
  if (lines.length === 0) throw badInput("Enter a quantity for at least one item.");
  const left = new Set<unknown>(items.map(({ id }) => id));
  return lines.map((line) => {
    const { id, qty, formerUnits } = record(line, "A line");
    if (!left.delete(id)) throw badInput(`An item ${STALE}`);
    const sent = { id, qty: figure(qty, "A quantity", 0.001, 1_000_000) };
    return formerUnits ? { ...sent, formerUnits: figure(formerUnits, "A change of unit", 1, 1000) } : sent;
  });
}

function figure(value: unknown, name: string, least: number, most: number): number {
  if (typeof value === "number" && value >= least && value <= most) return value;
  throw badInput(`${name} must be a number from ${least} to ${most.toLocaleString("en-IN")}.`);
}
