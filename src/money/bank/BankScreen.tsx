import { useMemo, useState } from "react";
import { PageHead } from "@/kit/PageHead";
import { ListTools } from "@/kit/PageList";
import { Segmented } from "@/kit/Segmented";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { bankBook, isUnbanked } from "./bankBook";
import { ChequeRegister } from "./ChequeRegister";
import { hasCheque, isPending } from "./cheques";
import { StatementMatch } from "./StatementMatch";
import { TdsTab } from "./TdsTab";

/** The page of the money that passes through the bank: cheques, the bank's statement, and TDS. */
export function BankScreen() {
  const t = useT();
  const sales = useBiz((state) => state.sales);
  const contacts = useBiz((state) => state.contacts);
  const supplierPayments = useBiz((state) => state.supplierPayments);
  const suppliers = useBiz((state) => state.suppliers);
  const { book, cheques, pending, unbanked } = useMemo(() => {
    const book = bankBook({ sales, contacts, supplierPayments, suppliers });
    return {
      book,
      cheques: book.filter(hasCheque),
      pending: book.filter(isPending),
      unbanked: book.filter(isUnbanked),
    };
  }, [sales, contacts, supplierPayments, suppliers]);
  const [tab, setTab] = useState<"cheques" | "reco" | "tds">("cheques");

  return (
    <>
      <PageHead
        title={t("ai_scr_bank")}
        sub="Cheques you got and gave, your bank statement checked against the books, and TDS."
      />
      <ListTools>
        <Segmented
          label={t("ai_scr_bank")}
          value={tab}
          onChange={setTab}
          options={[
            { value: "cheques", label: "Cheques", badge: pending.length || undefined },
            { value: "reco", label: "Match bank statement", badge: unbanked.length || undefined },
            { value: "tds", label: "TDS" },
          ]}
        />
      </ListTools>
      {tab === "cheques" && <ChequeRegister cheques={cheques} />}
      {tab === "reco" && <StatementMatch entries={book} unbanked={unbanked} />}
      {tab === "tds" && <TdsTab />}
    </>
  );
}
