import { WarnNote } from "@/kit/Note";
import type { SaleLine } from "@/store/records/sales";

/** Names the goods that would leave for nothing, before the money is taken. */
export function UnpricedNote({ lines }: { lines: readonly SaleLine[] }) {
  const names = lines.filter(({ price }) => !(price > 0)).map(({ name }) => name);
  if (names.length === 0) return null;
  return (
    <div className="span-all" role="alert">
      <WarnNote>No price yet: {names.join(", ")}. This bill charges ₹0 for that.</WarnNote>
    </div>
  );
}
