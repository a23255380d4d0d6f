import { WarnNote } from "@/kit/Note";
import type { expiredGoods } from "@/store/stock/inventory";

/** Names the expired goods that a bill would sell. It may be saved all the same. */
export function ExpiredNote({ goods }: { goods: ReturnType<typeof expiredGoods> }) {
  if (goods.length === 0) return null;
  return (
    <div className="span-all" role="alert">
      <WarnNote>
        Expired goods on this bill:{" "}
        {goods.map(({ name, expired, want }) => `${name} (${expired} of ${want})`).join(", ")}. You can still save.
      </WarnNote>
    </div>
  );
}
