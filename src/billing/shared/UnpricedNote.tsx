import { WarnNote } from "@/kit/Note";
import type { SaleLine } from "@/store/records/sales";

/** Names the goods that would leave for nothing, before the money is taken. What is given free is meant to. */
export function UnpricedNote({ lines }: { lines: readonly Pick<SaleLine, "name" | "price" | "free">[] }) {
  const names = lines.filter(({ price, free }) => !(price > 0 || free)).map(({ name }) => name);
  if (names.length === 0) return null;
  return (
    <div className="span-all" role="alert">
      <WarnNote>No price yet: {names.join(", ")}. This bill charges ₹0 for that.</WarnNote>
    </div>
  );
}
