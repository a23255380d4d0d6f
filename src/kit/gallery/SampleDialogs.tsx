import { Pencil, Trash2 } from "lucide-react";
import { useState } from "react";
import { asOptions } from "../asOptions";
import { BillSheet, BillTotal } from "../BillSheet";
import { Btn } from "../Btn";
import { SectionHead } from "../Card";
import { ChoiceField } from "../Choice";
import { DetailLine, DetailSheet, Facts } from "../DetailSheet";
import { Form, FormFoot, FormGrid } from "../Form";
import { Sums } from "../Ledger";
import { Modal } from "../Modal";
import { Money } from "../Money";
import { Figures, Stat } from "../Stat";
import { TextField } from "../TextField";
import { Unsaved } from "../Unsaved";
import type { Samples } from "./samples";

interface SampleProps {
  say: Samples;
  onClose: () => void;
}

/** A short form that asks before it loses a typed name. */
export function SampleForm({ say, onClose }: SampleProps) {
  const [typed, setTyped] = useState({ name: "", rate: "", unit: "" });
  const field = (key: keyof typeof typed) => ({
    value: typed[key],
    onChange: (text: string) => setTyped({ ...typed, [key]: text }),
  });
  return (
    <Modal open title={say.newInvoice} onClose={onClose}>
      <Unsaved draft={typed} question="Discard this bill?" />
      <Form onSave={onClose}>
        <FormGrid>
          <TextField label={say.billTo} className="span-all" {...field("name")} />
          <TextField label={say.rate} {...field("rate")} />
          <TextField label={say.unit} {...field("unit")} />
        </FormGrid>
        <FormFoot label={say.save} reason={typed.name ? "" : say.findParty} />
      </Form>
    </Modal>
  );
}

/** A form with its sums at its side. */
export function SampleBill({ say, onClose }: SampleProps) {
  const [name, setName] = useState("");
  const [pay, setPay] = useState("Cash");
  return (
    <Modal open size="lg" title={say.newInvoice} onClose={onClose}>
      <BillSheet
        sums={
          <>
            <Sums
              lines={[
                ["Taxable", "₹2,150"],
                ["IGST", "₹107.50"],
              ]}
              total={["Total", <Money key="total" value={2257.5} size="lg" />]}
            />
            <ChoiceField
              className="bill-pay"
              label="Payment"
              options={asOptions(["Cash", "UPI"])}
              value={pay}
              onChange={setPay}
            />
          </>
        }
        foot={
          <FormFoot label={say.save} onSave={onClose}>
            <BillTotal label="Total" value={2257.5} pay={pay} />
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

/** Everything about one item. */
export function SampleDetail({ say, onClose }: SampleProps) {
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
