import { EllipsisVertical, Printer, Trash2 } from "lucide-react";
import { useState } from "react";
import { Btn } from "../Btn";
import { ConfirmDialog } from "../ConfirmDialog";
import { EmailButton } from "../EmailButton";
import { Field, inputCls } from "../Field";
import { HelpTip } from "../HelpTip";
import { Menu, MenuItem } from "../Menu";
import { Modal } from "../Modal";
import { QrBox } from "../QrBox";
import { toast } from "../Toaster";
import { Line, Section } from "./Section";
import type { Samples } from "./samples";

/** Everything that lies above the page. */
export function Floating({ say }: { say: Samples }) {
  const [size, setSize] = useState<"md" | "lg" | "xl" | "full" | null>(null);
  const [asking, setAsking] = useState(false);
  const [busy, setBusy] = useState(false);

  return (
    <>
      <Section
        title="Dialogs"
        sub="A sheet at the bottom of a phone, a card in the middle of a wide screen. Cancel first, the act second."
      >
        <Line name="Modal">
          {(["md", "lg", "xl", "full"] as const).map((one) => (
            <Btn key={one} tone="ghost" onClick={() => setSize(one)}>
              {say.newInvoice} ({one})
            </Btn>
          ))}
        </Line>
        <Line name="ConfirmDialog">
          <Btn tone="ghost" onClick={() => setAsking(true)}>
            {say.logOut}
          </Btn>
        </Line>
        <Modal open={size !== null} onClose={() => setAsking(true)} title={say.newInvoice} size={size ?? "md"}>
          <div className="grid gap-3">
            <Field label={say.billTo}>
              <input className={inputCls} placeholder={say.findParty} />
            </Field>
            <Field
              label={
                <>
                  GSTIN <HelpTip text={say.gstinTip} />
                </>
              }
            >
              <input className={`${inputCls} code`} />
            </Field>
            <div className="flex justify-end gap-2">
              <Btn tone="ghost" onClick={() => toast(say.exists, "err")}>
                {say.print}
              </Btn>
              <Btn onClick={() => toast(say.saved)}>{say.save}</Btn>
            </div>
          </div>
        </Modal>
        <ConfirmDialog
          open={asking}
          onClose={() => setAsking(false)}
          onConfirm={() => {
            setBusy(true);
            setTimeout(() => {
              setBusy(false);
              setAsking(false);
              setSize(null);
            }, 600);
          }}
          title={say.logOut}
          body={say.logOutBody}
          danger={size !== null}
          busy={busy}
        />
      </Section>

      <Section
        title="Floating"
        sub="Toasts leave after 3.2 s, one with a button after a minute. Tips open under their button. Only floating things cast a shadow."
      >
        <Line name="toast">
          <Btn tone="ghost" onClick={() => toast(say.saved)}>
            ok
          </Btn>
          <Btn tone="ghost" onClick={() => toast(say.exists, "err")}>
            err
          </Btn>
          <Btn tone="ghost" onClick={() => toast(say.saved, "ok", { label: say.print, run: () => toast(say.print) })}>
            with a button
          </Btn>
          <output className="toast">{say.saved}</output>
          <output className="toast toast-err">{say.exists}</output>
        </Line>
        <Line name="HelpTip">
          <span className="cap flex items-center gap-1">
            GSTIN <HelpTip text={say.gstinTip} />
          </span>
        </Line>
        <Line name="Menu">
          <Menu
            tone="icon"
            aria-label="More"
            items={
              <>
                <MenuItem onClick={() => toast(say.print)}>
                  <Printer />
                  {say.print}
                </MenuItem>
                <MenuItem disabled>{say.receipt}</MenuItem>
                <MenuItem className="neg" onClick={() => toast(say.deleteSale)}>
                  <Trash2 />
                  {say.deleteSale}
                </MenuItem>
              </>
            }
          >
            <EllipsisVertical />
          </Menu>
        </Line>
        <Line name="EmailButton">
          <EmailButton to="jhilmil@example.com" subject={say.invoices} text={say.saved} />
        </Line>
        <Line name="QrBox, kbd">
          <QrBox upiId="jhilmil@upi" name={say.party} />
          <kbd className="kbd">F3</kbd>
          <kbd className="kbd">Ctrl</kbd>
          <kbd className="kbd">S</kbd>
        </Line>
      </Section>
    </>
  );
}
