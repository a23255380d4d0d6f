import { Printer } from "lucide-react";
import type { ReactNode } from "react";
import { Btn } from "@/kit/Btn";
import { Modal } from "@/kit/Modal";
import { platform } from "@/store/useBiz";

interface PaperDialogProps {
  title: string;
  /** What the print button says. */
  print: string;
  /** Stands before the print button. */
  action?: ReactNode;
  onClose: () => void;
  children: ReactNode;
}

/** Shows a `Letterhead` over the page. While it is open, the letterhead is all that a printer gets. */
export function PaperDialog({ title, print, action, onClose, children }: PaperDialogProps) {
  return (
    <Modal open size="lg" closesBy="button" title={title} onClose={onClose}>
      <div className="form">
        {children}
        <footer className="dialog-foot form-foot flex-wrap">
          {action}
          <Btn className="btn-big" onClick={() => platform.print.page()}>
            <Printer />
            {print}
          </Btn>
        </footer>
      </div>
    </Modal>
  );
}
