import { Btn } from "@/kit/Btn";
import { TextInput } from "@/kit/TextField";

interface LineFormProps {
  placeholder: string;
  /** What the button says. */
  label: string;
  value: string;
  onChange: (text: string) => void;
  onSend: (text: string) => void;
}

/** One line of text and its button, where a dialog puts the focus. It sends no blank text, and empties itself. */
export function LineForm({ placeholder, label, value, onChange, onSend }: LineFormProps) {
  const text = value.trim();
  return (
    <form
      className="flex gap-2"
      onSubmit={(event) => {
        event.preventDefault();
        if (!text) return;
        onSend(text);
        onChange("");
      }}
    >
      <TextInput data-autofocus aria-label={placeholder} placeholder={placeholder} value={value} onChange={onChange} />
      <Btn type="submit" tone="ghost" disabled={!text}>
        {label}
      </Btn>
    </form>
  );
}
