import { ArrowUpDown, Trash2 } from "lucide-react";
import { useState } from "react";
import { Badge } from "../Badge";
import { Btn } from "../Btn";
import { Empty } from "../Empty";
import { Money } from "../Money";
import { ListTools, PageList } from "../PageList";
import { ActionGap, RecordRow } from "../RecordRow";
import { SearchInput } from "../SearchInput";
import { Segmented } from "../Segmented";
import { SuggestField } from "../Suggestions";
import { toast } from "../Toaster";
import { UploadCard } from "../UploadCard";
import { SampleBill, SampleDetail, SampleForm } from "./SampleDialogs";
import { Line, Section } from "./Section";
import type { Samples } from "./samples";

const DIALOGS = { Form: SampleForm, BillSheet: SampleBill, DetailSheet: SampleDetail };

/** What a page is put together from. */
export function Patterns({ say }: { say: Samples }) {
  const [open, setOpen] = useState<keyof typeof DIALOGS | null>(null);
  const Dialog = open && DIALOGS[open];
  return (
    <>
      <Section title="The list of a page" sub="ListTools, PageList, RecordRow. Actions wrap; none is cut or hidden.">
        <SampleList say={say} />
      </Section>
      <Section title="Suggestions" sub="Down and Up mark, Enter chooses, Escape closes the list and not the dialog.">
        <SampleSuggestions say={say} />
      </Section>
      <Section title="A file from elsewhere" sub="UploadCard. The same file can be picked twice.">
        <UploadCard
          title="Bank statement"
          help="Net banking > download as CSV."
          label="Upload CSV"
          accept=".csv"
          onPick={(file) => toast(file.name)}
        />
      </Section>
      <Section title="Forms and details" sub="The foot stays under the thumb. A typed form asks before it is closed.">
        <Line name="in a Modal">
          {(Object.keys(DIALOGS) as (keyof typeof DIALOGS)[]).map((name) => (
            <Btn key={name} tone="ghost" onClick={() => setOpen(name)}>
              {name}
            </Btn>
          ))}
        </Line>
        {Dialog && <Dialog say={say} onClose={() => setOpen(null)} />}
      </Section>
    </>
  );
}

const partiesLike = (text: string, say: Samples) =>
  [say.party, say.otherParty, say.thirdParty].filter((name) => name.toLowerCase().includes(text.toLowerCase()));

function SampleList({ say }: { say: Samples }) {
  const [tab, setTab] = useState("all");
  const [text, setText] = useState("");
  const parties = partiesLike(text, say);
  const tabs = [
    { value: "all", label: say.all },
    { value: "udhar", label: say.udhar },
  ];
  const act = (label: string) => (
    <Btn key={label} tone="quiet">
      {label}
    </Btn>
  );

  return (
    <>
      <ListTools>
        <Segmented label={say.invoices} value={tab} onChange={setTab} options={tabs} />
        <SearchInput value={text} onChange={setText} />
        <Btn tone="ghost">
          <ArrowUpDown />
          A–Z
        </Btn>
      </ListTools>
      <div>
        <PageList items={parties} keyOf={(name) => name} label={say.invoices} empty={<Empty title={say.findParty} />}>
          {(name) =>
            name === say.thirdParty ? (
              <RecordRow
                title={name}
                facts={`17 Jul 2026 · ${say.cash}`}
                figure={<Money value={4200} />}
                end={
                  <Btn tone="icon" aria-label={say.deleteSale}>
                    <Trash2 />
                  </Btn>
                }
              />
            ) : (
              <RecordRow
                title={name}
                facts={`17 Jul 2026 · ${say.credit}`}
                figure={
                  <>
                    <Badge tone="green">₹1,28,476.50</Badge>
                    <b className="neg">{say.udhar} ₹46,740</b>
                  </>
                }
                actions={
                  <>
                    {[say.print, "Share as…"].map(act)}
                    {name === say.party ? act("Email") : <ActionGap label="Email" />}
                    {["WhatsApp PDF", "E-way / IRN", "Return"].map(act)}
                    <Btn tone="quiet" aria-label={say.deleteSale}>
                      <Trash2 />
                    </Btn>
                  </>
                }
              />
            )
          }
        </PageList>
      </div>
    </>
  );
}

function SampleSuggestions({ say }: { say: Samples }) {
  const [name, setName] = useState("");
  return (
    <SuggestField
      className="max-w-sm"
      label={say.billTo}
      placeholder={say.findParty}
      value={name}
      onChange={setName}
      entries={partiesLike(name, say)}
      keyOf={(party) => party}
      onChoose={setName}
      none="No matching customers found."
    >
      {(party) => <span className="cut">{party}</span>}
    </SuggestField>
  );
}
