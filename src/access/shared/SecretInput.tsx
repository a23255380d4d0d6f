import "../access.css";
import { Eye, EyeOff } from "lucide-react";
import { type ReactNode, useState } from "react";
import { cn } from "@/base/classNames";
import { Btn } from "@/kit/Btn";
import { TextInput, type TextInputProps } from "@/kit/TextField";
import { keepFocus } from "../typing";

interface SecretInputProps extends Omit<TextInputProps, "secret"> {
  /** What the eye shows and hides: "PIN", "answer"; or the eye's two names, where they are translated. */
  what: string | { show: string; hide: string };
  /** Whether the text can be read, when another field decides it; the eye then needs `onShow`. */
  shown?: boolean;
  onShow?: (shown: boolean) => void;
  /** Stands in place of the eye. */
  end?: ReactNode;
  /** Tab goes on to the next field, past the eye. */
  skipsEye?: boolean;
}

/** A field whose text stays hidden until the eye at its end is pressed. */
export function SecretInput({ what, shown, onShow, end, skipsEye, className, ...rest }: SecretInputProps) {
  const [isOpen, setOpen] = useState(false);
  const isShown = shown ?? isOpen;
  const show = shown === undefined ? setOpen : onShow;
  const names = typeof what === "string" ? { show: `Show ${what}`, hide: `Hide ${what}` } : what;
  return (
    <span className={cn("secret", className)}>
      <TextInput secret={isShown ? "shown" : "hidden"} {...rest} />
      {end}
      {show && (
        <Btn
          tone="icon"
          aria-label={isShown ? names.hide : names.show}
          tabIndex={skipsEye ? -1 : undefined}
          onMouseDown={keepFocus}
          onClick={() => show(!isShown)}
        >
          {isShown ? <EyeOff /> : <Eye />}
        </Btn>
      )}
    </span>
  );
}
