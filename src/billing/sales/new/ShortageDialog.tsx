import { Btn } from "@/kit/Btn";
import { DetailLine } from "@/kit/DetailSheet";
import { Modal } from "@/kit/Modal";
import { useT } from "@/language/useT";
import type { Shortage } from "@/store/profile/recipes";
import { roundQty } from "@/store/stock/units";

interface ShortageDialogProps {
  shortages: readonly Shortage[];
  busy: boolean;
  onBack: () => void;
  onForce: () => void;
}

/** What the kitchen lacks for a bill, and the choice to sell all the same. */
export function ShortageDialog({ shortages, busy, onBack, onForce }: ShortageDialogProps) {
  const t = useT();
  return (
    <Modal open onClose={onBack} title={t("shortage_title")}>
      <div className="grid gap-3">
        <p className="text-ink-2">{t("shortage_msg")}</p>
        <ul className="rows">
          {shortages.map(({ itemName, ingredientName, have, need, unit }) => (
            <DetailLine
              key={`${itemName}\n${ingredientName}`}
              title={<b>{itemName}</b>}
              sub={`needs ${ingredientName}`}
            >
              <b className="neg whitespace-nowrap">
                {roundQty(have, 4)}/{roundQty(need, 4)} {unit}
              </b>
            </DetailLine>
          ))}
        </ul>
        <div className="grid grid-cols-[auto_1fr] gap-2">
          <Btn tone="ghost" onClick={onBack} data-autofocus>
            {t("back")}
          </Btn>
          <Btn tone="danger" busy={busy} onClick={onForce}>
            Force sale anyway
          </Btn>
        </div>
      </div>
    </Modal>
  );
}
