import { useState } from "react";
import { useBooking } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";

interface RegisterForm<Draft, Key> {
  /** The form as it starts, and as it is again after each save. */
  first: () => Draft;
  /** The texts that must be more than blanks, each with what its field says otherwise. */
  required: Record<Key & string, string>;
  /** Stores the record and answers its id. */
  add: (draft: Draft) => string;
  onClose: () => void;
}

/** The form that adds to a register. Held outside its dialog, it keeps what was typed while that is closed. */
export function useRegisterForm<Draft extends Record<Key, string>, Key extends keyof Draft>({
  first,
  required,
  add,
  onClose,
}: RegisterForm<Draft, Key>) {
  const { draft, change, field } = useDraft(first());
  const [wasTried, setTried] = useState(false);
  const { book, busy } = useBooking();
  const isBlank = (key: Key) => !draft[key].trim();
  const names = Object.keys(required) as Key[];

  function save() {
    if (names.some(isBlank)) return setTried(true);
    book({
      write: () => add(draft),
      reset() {
        change(first());
        setTried(false);
        onClose();
      },
    });
  }

  /** `field` for a required text. */
  const needed = (key: Key & string) => ({ ...field(key), error: wasTried && isBlank(key) && required[key] });
  return { draft, field, needed, save, busy };
}
