import { type KeyboardEvent, type ReactNode, useId, useLayoutEffect, useRef } from "react";
import { createPortal } from "react-dom";
import { useT } from "@/language/useT";
import { Btn } from "./Btn";
import { KEEP_INSIDE, useDialog } from "./useDialog";

interface ConfirmDialogProps {
  open: boolean;
  onClose: () => void;
  /** Closes nothing by itself: clear `open` when the work is done. */
  onConfirm: () => void;
  title: ReactNode;
  body?: ReactNode;
  confirmLabel?: string;
  cancelLabel?: string;
  danger?: boolean;
  busy?: boolean;
}

/** Whoever presses a space or Enter this soon after a letter, in milliseconds, is typing and has not read the question. */
const TYPING = 1000;

/** Asks before something is done. */
export function ConfirmDialog({
  open,
  onClose,
  onConfirm,
  title,
  body,
  confirmLabel = "Confirm",
  cancelLabel,
  danger,
  busy,
}: ConfirmDialogProps) {
  const t = useT();
  const dialog = useDialog(open, onClose, true);
  const id = useId();
  const letterAt = useRef(-Infinity);
  // The initial of a name may itself open the question.
  useLayoutEffect(() => {
    if (open && window.event instanceof InputEvent) letterAt.current = window.event.timeStamp;
  }, [open]);
  if (!open) return null;

  function ignoreTyping(press: KeyboardEvent) {
    const { key, timeStamp: at } = press;
    if (/^[\p{L}\p{M}]$/u.test(key) && !press.ctrlKey && !press.metaKey) letterAt.current = at;
    if ((key === " " || key === "Enter") && at - letterAt.current < TYPING) press.preventDefault();
  }

  return createPortal(
    <dialog
      {...KEEP_INSIDE}
      ref={dialog}
      onKeyDown={ignoreTyping}
      className="scrim"
      role="alertdialog"
      aria-modal="true"
      aria-labelledby={`${id}title`}
      aria-describedby={body ? `${id}body` : undefined}
    >
      <div className="dialog confirm" tabIndex={-1}>
        <div className="dialog-body">
          <h2 className="title" id={`${id}title`}>
            {title}
          </h2>
          {body && <p id={`${id}body`}>{body}</p>}
          <div className="actions">
            {/* The safe answer has the focus, so that an Enter too many does no harm. */}
            <Btn tone="ghost" onClick={onClose} data-autofocus>
              {cancelLabel ?? t("cancel")}
            </Btn>
            <Btn tone={danger ? "danger" : "primary"} onClick={onConfirm} disabled={busy}>
              {busy ? t("ds_please_wait") : confirmLabel}
            </Btn>
          </div>
        </div>
      </div>
    </dialog>,
    document.body,
  );
}
