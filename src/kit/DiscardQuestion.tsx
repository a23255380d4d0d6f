import { ConfirmDialog } from "./ConfirmDialog";

interface DiscardQuestionProps {
  open: boolean;
  title: string;
  onKeep: () => void;
  onDiscard: () => void;
}

/** Asks before typed text is thrown away. */
export const DiscardQuestion = ({ open, title, onKeep, onDiscard }: DiscardQuestionProps) => (
  <ConfirmDialog
    open={open}
    onClose={onKeep}
    onConfirm={onDiscard}
    title={title}
    body="What you typed is not saved yet."
    confirmLabel="Discard"
    cancelLabel="Keep typing"
    danger
  />
);
