import { SecretInput } from "@/access/shared/SecretInput";
import { Field } from "@/kit/Field";
import { platform } from "@/store/useBiz";
import { cleanPin, usesPass } from "@/vault/shared/ownerSecret";

interface SecretFieldProps {
  label: string;
  placeholder: string;
  value: string;
  onChange: (secret: string) => void;
  /** The kind of a new secret; without it, the kind that is in use. */
  isPassphrase?: boolean;
  className?: string;
}

/** A field for the owner's PIN or password, with the keyboard that it needs. */
export function SecretField({ label, isPassphrase, onChange, className, ...input }: SecretFieldProps) {
  const takesLetters = isPassphrase ?? usesPass(platform.storage);
  return (
    <Field label={label} className={className}>
      <SecretInput
        {...input}
        what="PIN"
        skipsEye
        inputMode={takesLetters ? "text" : "numeric"}
        onChange={(text) => onChange(cleanPin(text, takesLetters))}
      />
    </Field>
  );
}
