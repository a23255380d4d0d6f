import type { ReactNode } from "react";
import { Btn } from "@/kit/Btn";

interface StepFormProps {
  error: string;
  /** What the main button says. */
  action: string;
  disabled: boolean;
  onSubmit: () => unknown;
  children: ReactNode;
}

/** One step of the recovery: its fields, what went wrong, and the button that leads on. */
export function StepForm({ error, action, disabled, onSubmit, children }: StepFormProps) {
  return (
    <form
      className="recovery-step"
      noValidate
      onSubmit={(event) => {
        event.preventDefault();
        onSubmit();
      }}
    >
      {children}
      {error && (
        <p className="error" role="alert">
          {error}
        </p>
      )}
      <Btn type="submit" className="btn-big btn-wide" disabled={disabled}>
        {action}
      </Btn>
    </form>
  );
}
