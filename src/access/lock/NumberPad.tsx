import { Fingerprint } from "lucide-react";
import { keepFocus } from "../typing";

interface NumberPadProps {
  disabled?: boolean;
  onDigit: (digit: string) => void;
  onBack: () => void;
  /** Adds a key that asks for the fingerprint. */
  onFingerprint?: () => void;
  fingerprintLabel?: string;
}

const DIGITS = ["1", "2", "3", "4", "5", "6", "7", "8", "9"];

/** Digits large enough for a thumb. From the keyboard they are typed straight into the field. */
export function NumberPad({ disabled, onDigit, onBack, onFingerprint, fingerprintLabel }: NumberPadProps) {
  const digit = (text: string) => (
    <button key={text} type="button" tabIndex={-1} onClick={() => onDigit(text)}>
      {text}
    </button>
  );
  return (
    // eslint-disable-next-line jsx-a11y/no-noninteractive-element-interactions
    <fieldset className="pad" aria-label="Number pad" disabled={disabled} onMouseDown={keepFocus}>
      {DIGITS.map(digit)}
      {onFingerprint ? (
        <button type="button" aria-label={fingerprintLabel} title={fingerprintLabel} onClick={onFingerprint}>
          <Fingerprint />
        </button>
      ) : (
        <span />
      )}
      {digit("0")}
      <button type="button" tabIndex={-1} aria-label="Backspace" onClick={onBack}>
        ⌫
      </button>
    </fieldset>
  );
}
