import { Plus } from "lucide-react";
import { useEffect, useState } from "react";
import { counted } from "@/base/counted";
import { inr } from "@/base/money";
import { dropDraft, readDraft } from "@/billing/shared/assistantDrafts";
import { Btn } from "@/kit/Btn";
import { PageHead } from "@/kit/PageHead";
import { ListTools } from "@/kit/PageList";
import { Segmented } from "@/kit/Segmented";
import { Unsaved } from "@/kit/Unsaved";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { useSeesCosts } from "@/store/session/useSeesCosts";
import { platform, useBiz } from "@/store/useBiz";
import { blankPayment, type PaymentEntry } from "../shared/paymentEntry";
import { PURCHASE_DRAFT } from "../shared/purchaseDraft";
import { billFromDraft, type BillHabits, blankBill } from "./billForm";
import { BillList } from "./BillList";
import { Gstr2bMatch } from "./gstr2b/Gstr2bMatch";
import { PurchaseForm } from "./PurchaseForm";
import { SupplierKhata } from "./SupplierKhata";
import { SupplierList } from "./SupplierList";
import { useSupplierBalances } from "./useSupplierBooks";

const FOR_STAFF = "Only the owner sees earlier bills and what is owed.";

/** The page of what the business buys: the suppliers' bills, and what each supplier is still owed. */
export function PurchasesScreen() {
  const t = useT();
  const count = useBiz((state) => state.purchaseBills.length);
  const balances = useSupplierBalances();
  const seesCosts = useSeesCosts();
  const [tab, setTab] = useState("Bills");

  const [newBill, setNewBill] = useState(() =>
    billFromDraft(readDraft(platform.session, PURCHASE_DRAFT), useBiz.getState().suppliers),
  );
  useEffect(() => dropDraft(platform.session, PURCHASE_DRAFT), []);
  const [habits, setHabits] = useState<BillHabits>({ paidMode: "cash", godownId: "" });
  const openForm = () => setNewBill((current) => current ?? blankBill());
  useShortcut("purchase.new", openForm);

  const [supplierId, setSupplierId] = useState("");
  const suppliers = useBiz((state) => state.suppliers);
  const supplier = suppliers.find(({ id }) => id === supplierId);
  // What is typed and not paid waits in that supplier's khata until it is opened again.
  const [payments, setPayments] = useState<Partial<Record<string, PaymentEntry>>>({});
  const unpaid = suppliers.filter(({ id }) => payments[id]?.amount !== undefined).map(({ name }) => name);

  const tabs = new Map([
    ["Bills", <BillList key="bills" onNew={openForm} />],
    ["Suppliers", <SupplierList key="suppliers" balances={balances?.byId} onOpen={setSupplierId} onNew={openForm} />],
  ]);
  // Staff are not shown the bills, so all that was filed would seem to be missing.
  if (seesCosts) tabs.set("GSTR-2B match", <Gstr2bMatch />);
  return (
    <>
      <PageHead
        title={t("ai_scr_purchases")}
        sub={balances ? `${counted(count, "bill")} · ${inr(balances.toPay)} to pay suppliers.` : FOR_STAFF}
        action={
          <Btn title="New purchase bill (F4)" onClick={openForm}>
            <Plus />
            Purchase bill
          </Btn>
        }
      />
      <ListTools>
        <Segmented
          label="Purchases view"
          options={[...tabs.keys()].map((name) => ({ value: name, label: name }))}
          value={tab}
          onChange={setTab}
        />
      </ListTools>
      {tabs.get(tab)}
      <Unsaved draft={unpaid} question={`Discard this payment to ${unpaid.join(", ")}?`} />
      {newBill && (
        <PurchaseForm start={newBill} habits={habits} onHabits={setHabits} onClose={() => setNewBill(undefined)} />
      )}
      {supplier && (
        <SupplierKhata
          key={supplier.id}
          supplier={supplier}
          payment={payments[supplier.id] ?? blankPayment()}
          onPayment={(payment) => setPayments((others) => ({ ...others, [supplier.id]: payment }))}
          onClose={() => setSupplierId("")}
        />
      )}
    </>
  );
}
