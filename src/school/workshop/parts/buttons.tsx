import { Trash2 } from "lucide-react";
import type { ComponentProps } from "react";
import { waLink } from "@/base/links";
import { Btn } from "@/kit/Btn";

/** Deletes the record of a row, without a question. */
export function DeleteButton({ label, onClick }: { label: string; onClick: () => void }) {
  return (
    <Btn tone="icon" aria-label={label} onClick={onClick}>
      <Trash2 />
    </Btn>
  );
}

/** Opens a WhatsApp chat with a text, in a window of its own. */
export function ChatLink({ phone, text, children, ...rest }: { phone: string; text: string } & ComponentProps<"a">) {
  return (
    <a className="btn btn-quiet" href={waLink(phone, text)} target="_blank" rel="noreferrer" {...rest}>
      {children}
    </a>
  );
}
