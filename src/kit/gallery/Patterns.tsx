import { ArrowUpDown, Pencil, Trash2 } from "lucide-react";
import { useState } from "react";
import { Badge } from "../Badge";
import { BillSheet, BillTotal } from "../BillSheet";
import { Btn } from "../Btn";
import { SectionHead } from "../Card";
import { DetailLine, DetailSheet, Facts } from "../DetailSheet";
import { Empty } from "../Empty";
import { Form, FormFoot, FormGrid } from "../Form";
import { Sums } from "../Ledger";
import { Modal } from "../Modal";
import { Money } from "../Money";
import { ListTools, PageList } from "../PageList";
import { ActionGap, RecordRow } from "../RecordRow";
import { SearchInput } from "../SearchInput";
import { Segmented } from "../Segmented";
import { Figures, Stat } from "../Stat";
import { TextField } from "../TextField";
import { useDiscardQuestion } from "../useDiscardQuestion";
import { Line, Section } from "./Section";
import type { Samples } from "./samples";

interface SampleProps {
  say: Samples;
  onClose: () => void;
}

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

function SampleList({ say }: { say: Samples }) {
  const [tab, setTab] = useState("all");
  const [text, setText] = useState("");
  const parties = [say.party, say.otherParty, say.thirdParty].filter((name) =>
    name.toLowerCase().includes(text.toLowerCase()),
  );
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

function SampleForm({ say, onClose }: SampleProps) {
  const [typed, setTyped] = useState({ name: "", rate: "", unit: "" });
  const field = (key: keyof typeof typed) => ({
    value: typed[key],
    onChange: (text: string) => setTyped({ ...typed, [key]: text }),
  });
  const discard = useDiscardQuestion(typed.name !== "", "Discard this bill?");
  return (
    <Modal open title={say.newInvoice} onClose={() => discard.ask(onClose)}>
      <Form onSave={onClose}>
        <FormGrid>
          <TextField label={say.billTo} className="span-all" {...field("name")} />
          <TextField label={say.rate} {...field("rate")} />
          <TextField label={say.unit} {...field("unit")} />
        </FormGrid>
        <FormFoot label={say.save} reason={typed.name ? "" : say.findParty} />
      </Form>
      {discard.question}
    </Modal>
  );
}

function SampleBill({ say, onClose }: SampleProps) {
  const [name, setName] = useState("");
  return (
    <Modal open size="lg" title={say.newInvoice} onClose={onClose}>
      <BillSheet
        sums={
          <Sums
            lines={[
              ["Taxable", "₹2,150"],
              ["IGST", "₹107.50"],
            ]}
            total={["Total", <Money key="total" value={2257.5} size="lg" />]}
          />
        }
        foot={
          <FormFoot label={say.save} onSave={onClose}>
            <BillTotal label="Total" value={2257.5} />
          </FormFoot>
        }
      >
        <FormGrid columns={3}>
          <TextField label={say.billTo} className="span-most" value={name} onChange={setName} />
        </FormGrid>
      </BillSheet>
    </Modal>
  );
}

function SampleDetail({ say, onClose }: SampleProps) {
  return (
    <Modal open size="lg" title={say.rice} onClose={onClose}>
      <DetailSheet
        past={
          <section>
            <SectionHead title={say.invoices} />
            <ul className="rows">
              {[say.party, say.otherParty].map((name) => (
                <DetailLine key={name} title={<b>{name}</b>} sub="17 Jul 2026">
                  <b>₹2,150</b>
                </DetailLine>
              ))}
            </ul>
          </section>
        }
        actions={
          <>
            <Btn onClick={onClose}>
              <Pencil />
              {say.rate}
            </Btn>
            <Btn tone="icon" className="neg" aria-label={say.deleteSale}>
              <Trash2 />
            </Btn>
          </>
        }
      >
        <Figures>
          <Stat label={say.inStock} value="84" />
          <Stat label={say.udhar} value="₹46,740" tone="neg" />
        </Figures>
        <Facts
          lines={[
            [say.rate, "₹2,150"],
            [say.unit, say.box],
          ]}
        />
      </DetailSheet>
    </Modal>
  );
}
