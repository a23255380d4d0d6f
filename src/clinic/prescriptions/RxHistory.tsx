import { FileText } from "lucide-react";
import { useMemo } from "react";
import { counted } from "@/base/counted";
import { fmtDate } from "@/base/dates";
import { inOneLine, joined } from "@/base/dotted";
import { idOf } from "@/base/lists";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { ListTools, PageList } from "@/kit/PageList";
import { RecordRow } from "@/kit/RecordRow";
import { RemoveButton } from "@/kit/RemoveButton";
import { SearchInput } from "@/kit/SearchInput";
import type { Prescription } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { ageAndGender } from "../papers/paperFields";
import { findPrescriptions } from "./findPrescriptions";

interface RxHistoryProps {
  search: string;
  onSearch: (text: string) => void;
  onOpen: (rx: Prescription) => void;
}

/** Every prescription, the newest first. */
export function RxHistory({ search, onSearch, onOpen }: RxHistoryProps) {
  const all = useBiz((state) => state.clinicPrescriptions);
  const deletePrescription = useBiz((state) => state.deletePrescription);
  const hasStock = useBiz((state) => state.clinicInventory.length > 0);
  const found = useMemo(() => findPrescriptions(all, search), [all, search]);

  return (
    <>
      <ListTools>
        <SearchInput
          placeholder="Search by patient name, diagnosis, or medicine..."
          value={search}
          onChange={onSearch}
        />
        <output className="small max-sm:w-full">{`${counted(found.length, "prescription")} archived`}</output>
      </ListTools>
      <PageList
        items={found}
        keyOf={idOf}
        label="Prescriptions"
        rowHeights={[149, 80]}
        empty={
          <Empty
            icon={<FileText />}
            title="No prescriptions found"
            sub="Write your first prescription in the tab above."
          />
        }
      >
        {(rx) => (
          <RecordRow
            title={rx.patientName}
            facts={inOneLine(
              ageAndGender(rx.patientAge, rx.patientGender),
              fmtDate(rx.date),
              `Dx: ${rx.diagnosis ?? "—"}`,
            )}
            actions={
              <>
                <Btn tone="quiet" onClick={() => onOpen(rx)}>
                  View & Print
                </Btn>
                <RemoveButton
                  label="Delete prescription"
                  question={joined(
                    " ",
                    `Remove the prescription of ${rx.patientName} (${fmtDate(rx.date)})?`,
                    hasStock && "What was dispensed for it stays out of stock.",
                    rx.followUpDate && "A follow-up scheduled with it stays under Tasks & Recalls.",
                  )}
                  onRemove={() => deletePrescription(rx.id)}
                />
              </>
            }
          >
            <p className="small truncate">
              {rx.medicines.map(({ name, frequency }) => (frequency ? `${name} (${frequency})` : name)).join(", ")}
            </p>
          </RecordRow>
        )}
      </PageList>
    </>
  );
}
