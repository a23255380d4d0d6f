import { type ComponentProps, useEffect, useRef, useState } from "react";
import { Modal } from "./Modal";
import { Unsaved, unsavedIn } from "./Unsaved";
import { DiscardQuestion } from "./useDiscardQuestion";

interface FormModalProps extends ComponentProps<typeof Modal> {
  /**
   * What is asked once something was typed: "Discard this return?". For a form that is saved as a whole and opens empty
   * again; in a dialog that stays open after saving, the form has an `Unsaved` instead.
   */
  discards?: string | false;
}

/** A `Modal` that asks before it throws typed text away. Place it only while it is open. */
export function FormModal({ discards, onClose, children, ...modal }: FormModalProps) {
  const end = useRef<HTMLSpanElement>(null);
  const [isTyped, setTyped] = useState(false);
  const [question, setQuestion] = useState("");
  const dialogAround = () => end.current?.closest("dialog");

  useEffect(() => {
    const dialog = dialogAround();
    const onInput = () => setTyped(true);
    dialog?.addEventListener("input", onInput);
    return () => dialog?.removeEventListener("input", onInput);
  }, []);

  function close() {
    const unsaved = unsavedIn(dialogAround());
    if (unsaved) setQuestion(unsaved);
    else onClose();
  }

  return (
    <Modal {...modal} onClose={close}>
      {children}
      {isTyped && discards && <Unsaved question={discards} />}
      <span ref={end} hidden />
      <DiscardQuestion
        open={question !== ""}
        title={question}
        onKeep={() => setQuestion("")}
        onDiscard={() => {
          setQuestion("");
          onClose();
        }}
      />
    </Modal>
  );
}
