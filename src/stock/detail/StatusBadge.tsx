import { Badge } from "@/kit/Badge";
import { useT } from "@/language/useT";
import type { Product } from "@/store/records/stock";
import { statusLabel, stockStatus } from "@/store/stock/inventory";

const TONES = { out: "red", low: "amber", ok: "green" } as const;

/** Whether there is enough of an item. With `quiet`, enough of it is worth no colour. */
export function StatusBadge({ item, quiet }: { item: Product; quiet?: boolean }) {
  const t = useT();
  const status = stockStatus(item);
  return <Badge tone={quiet && status === "ok" ? "gray" : TONES[status]}>{statusLabel(t, status)}</Badge>;
}
