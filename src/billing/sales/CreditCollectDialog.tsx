import { useState } from "react";
import { todayISO } from "@/base/dates";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { PressChoice } from "@/kit/Choice";
import { Modal } from "@/kit/Modal";
import { Money } from "@/kit/Money";
import { PartyName } from "@/kit/PartyName";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useDeletedElsewhere } from "@/kit/useDeletedElsewhere";
import { useT } from "@/language/useT";
import { saleBalance } from "@/store/parties/dues";
import { useBiz } from "@/store/useBiz";
import { useSale } from "./useSale";

/** Takes all that is open on a credit sale as paid today. */
export function CreditCollectDialog({ saleId, onClose }: { saleId: string; onClose: () => void }) {
  const t = useT();
  const sale = useSale(saleId);
  const labels = { Cash: t("cash"), UPI: "UPI", Bank: t("bank") };
  const [mode, setMode] = useState<keyof typeof labels>("Cash");
  const { book, busy } = useBooking();
  useDeletedElsewhere(!sale, "This bill was deleted on another device.", onClose);
  const due = useHeld(sale ? saleBalance(sale) : 0, busy);

  const write = () => {
    useBiz.getState().addSalePayment(saleId, { date: todayISO(), amount: due, mode: mode.toLowerCase() });
    return true;
  };
  return (
    <Modal open onClose={onClose} title={t("credit_collected")}>
      {sale && (
        <div className="grid gap-4">
          <p className="flex items-baseline justify-between gap-3">
            <b className="min-w-0 wrap-anywhere">
              <PartyName of={sale}>{sale.customer}</PartyName>
            </b>{" "}
            <Money value={sale.amount} size="lg" />
          </p>
          {due < sale.amount && (
            <p className="-mt-3 text-end">
              {t("pending")} <b>{inr(due)}</b>
            </p>
          )}
          <PressChoice
            label={t("collected_via")}
            value={mode}
            onChange={setMode}
            options={(["Cash", "UPI", "Bank"] as const).map((value) => ({ value, label: labels[value] }))}
          />
          <Btn tone="green" className="btn-big" busy={busy} onClick={() => book({ write, close: onClose })}>
            {t("mark_collected_via")} {labels[mode]}
          </Btn>
          <p className="small -mt-2 text-center">{t("clears_pending")}</p>
        </div>
      )}
    </Modal>
  );
}
