import { Check, Copy } from "lucide-react";
import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { platform } from "@/store/useBiz";

/** Shows a new key, this once. */
export function NewKeyDialog({ fullKey, onClose }: { fullKey: string; onClose: () => void }) {
  const [isCopied, setCopied] = useState(false);
  return (
    <Modal open title="Copy your connection key" onClose={onClose}>
      <div className="form">
        <p>
          This is the only time the full key is shown — we only keep a one-way hash of it. Copy it now and paste it into
          your website's Ravel Kit settings (or send it to whoever manages the site).
        </p>
        <code className="note font-mono break-all select-all">{fullKey}</code>
        <FormFoot label="I have saved it" onSave={onClose}>
          <Btn tone="ghost" className="btn-big" onClick={() => void platform.clipboard.copy(fullKey).then(setCopied)}>
            {isCopied ? <Check /> : <Copy />}
            {isCopied ? "Copied" : "Copy key"}
          </Btn>
        </FormFoot>
      </div>
    </Modal>
  );
}
