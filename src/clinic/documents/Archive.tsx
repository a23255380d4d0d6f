import { FileText } from "lucide-react";
import { useMemo, useState } from "react";
import { fmtDate } from "@/base/dates";
import { joined } from "@/base/dotted";
import { idOf } from "@/base/lists";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { ListTools, PageList } from "@/kit/PageList";
import { RecordRow } from "@/kit/RecordRow";
import { RemoveButton } from "@/kit/RemoveButton";
import { SearchInput } from "@/kit/SearchInput";
import type { ClinicDocument } from "@/store/records/clinic";
import { useBiz } from "@/store/useBiz";
import { ageAndGender } from "../papers/paperFields";
import { FilterChips } from "../parts/FilterChips";
import { ListSection } from "../parts/ListSection";
import { ALL } from "../parts/wording";
import { CLINIC_DOCUMENT_TYPES, typeText } from "./documentDraft";
import { findDocuments } from "./findDocuments";

const CHIPS = CLINIC_DOCUMENT_TYPES.flatMap(({ chip }) => chip ?? []);

/** Every document, the newest first. */
export function Archive({ onCreate, onOpen }: { onCreate: () => void; onOpen: (paper: ClinicDocument) => void }) {
  const all = useBiz((state) => state.clinicDocuments);
  const deleteDocument = useBiz((state) => state.deleteClinicDocument);
  const [search, setSearch] = useState("");
  const [chip, setChip] = useState(ALL);
  const type = CLINIC_DOCUMENT_TYPES.find((kind) => kind.chip === chip)?.value;
  const found = useMemo(() => findDocuments(all, search, type), [all, search, type]);

  return (
    <ListSection
      title="Clinical Documents Archive"
      sub="Official certificates, diagnosis notes, referral requests, and patient summaries"
    >
      <ListTools>
        <SearchInput placeholder="Search patient, title, diagnosis..." value={search} onChange={setSearch} />
      </ListTools>
      <FilterChips label="Kind of document" options={CHIPS} value={chip} onChange={setChip} />
      <PageList
        items={found}
        keyOf={idOf}
        label="Documents"
        rowHeights={[180, 102]}
        empty={
          <Empty
            icon={<FileText />}
            title="No clinical documents match your search"
            sub="Issue consultation summaries, fitness certificates, or specialist referrals for your patients."
            action={
              <Btn tone="ghost" onClick={onCreate}>
                Create First Document
              </Btn>
            }
          />
        }
      >
        {(paper) => (
          <RecordRow
            title={paper.title}
            facts={
              <>
                Patient: <b>{paper.patientName}</b> {ageAndGender(paper.patientAge, paper.patientGender)} ·{" "}
                {fmtDate(paper.date)}
              </>
            }
            actions={
              <>
                <Btn tone="quiet" onClick={() => onOpen(paper)}>
                  View & Print
                </Btn>
                <RemoveButton
                  label="Delete document"
                  question={`Remove ${joined(" of ", paper.title, paper.patientName)} (${fmtDate(paper.date)})?`}
                  onRemove={() => deleteDocument(paper.id)}
                />
              </>
            }
          >
            <p>
              <Badge className="me-1">{typeText(paper.type)}</Badge> {paper.diagnosis && `Dx: ${paper.diagnosis}`}
            </p>
            {paper.content && <p className="small line-clamp-2">{paper.content}</p>}
          </RecordRow>
        )}
      </PageList>
    </ListSection>
  );
}
