import { ScanBarcode } from "lucide-react";
import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { Form, FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { TextInput } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { BarcodeScanner } from "../shared/BarcodeScanner";

/** Opens the camera over the whole screen, for one code. */
export function CameraButton({ label, onCode }: { label: string; onCode: (code: string) => void }) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <Btn tone="ghost" className="flex-none px-3" aria-label={label} onClick={() => setIsOpen(true)}>
        <ScanBarcode className="m-0" />
      </Btn>
      {isOpen && <CameraOverlay onCode={onCode} onClose={() => setIsOpen(false)} />}
    </>
  );
}

/** The camera, and below it a field for a counter that has none. */
function CameraOverlay({ onCode, onClose }: { onCode: (code: string) => void; onClose: () => void }) {
  const t = useT();
  const [text, setText] = useState("");
  const take = (code: string) => {
    if (!code.trim()) return;
    onClose();
    onCode(code);
  };
  const done = () => (text.trim() ? take(text) : onClose());
  // Else it would save the form that lies hidden below.
  useShortcut("form.save", done);

  return (
    <Modal open size="full" title="Point the camera at the barcode" onClose={onClose}>
      <Form className="gap-0" onSave={done}>
        <BarcodeScanner active className="bleed -mt-2 grid flex-1 rounded-none" onDetected={take} />
        <FormFoot label={t("done")}>
          <TextInput
            className="min-w-0 flex-3"
            aria-label={t("pos_barcode")}
            placeholder={t("pos_scan_hint")}
            autoCapitalize="off"
            spellCheck={false}
            value={text}
            onChange={setText}
          />
        </FormFoot>
      </Form>
    </Modal>
  );
}
