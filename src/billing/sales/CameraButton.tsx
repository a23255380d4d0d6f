import { ScanBarcode } from "lucide-react";
import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { BarcodeScanner } from "../shared/BarcodeScanner";

/** Opens the camera over the whole screen, for one code. */
export function CameraButton({ label, onCode }: { label: string; onCode: (code: string) => void }) {
  const [isOpen, setIsOpen] = useState(false);
  const close = () => setIsOpen(false);
  const take = (code: string) => {
    if (!code.trim()) return;
    close();
    onCode(code);
  };
  return (
    <>
      <Btn tone="ghost" className="flex-none px-3" aria-label={label} onClick={() => setIsOpen(true)}>
        <ScanBarcode className="m-0" />
      </Btn>
      <Modal open={isOpen} size="full" title="Point the camera at the barcode" onClose={close}>
        <div className="form gap-0">
          <BarcodeScanner active className="bleed -mt-2 grid flex-1 rounded-none" onDetected={take} />
          <FormFoot label="Done" onSave={close} />
        </div>
      </Modal>
    </>
  );
}
