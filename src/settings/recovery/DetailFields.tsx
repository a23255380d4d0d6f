import type { ReactNode } from "react";
import { Field, fieldCls } from "@/kit/Field";
import { Select } from "@/kit/Select";
import { SecretInput } from "@/access/shared/SecretInput";
import { SECURITY_QUESTIONS } from "@/vault/shared/recoveryMethod";
import { isAnswerShort, isEmailWrong, type RecoveryDraft } from "./recoveryDraft";

interface DetailFieldsProps {
  draft: RecoveryDraft;
  change: (fields: Partial<RecoveryDraft>) => void;
}

const QUESTIONS = [
  ...SECURITY_QUESTIONS.map(({ id, label }) => ({ value: id as string, label: label as string })),
  { value: "custom", label: "Custom question..." },
];

/** The question that only the owner can answer. */
export function QuestionFields({ draft, change }: DetailFieldsProps) {
  return (
    <Details
      title="Security Question Configuration"
      note="Choose a question whose answer only you know. Answers are case-insensitive."
    >
      <Field label="Select Question">
        <Select value={draft.questionId} onChange={(questionId) => change({ questionId })} options={QUESTIONS} />
      </Field>
      {draft.questionId === "custom" && (
        <Field label="Custom Question">
          <input
            className={fieldCls}
            placeholder="e.g. What was the name of your first school?"
            value={draft.customQuestion}
            onChange={(event) => change({ customQuestion: event.target.value })}
          />
        </Field>
      )}
      <Field label="Secret Answer">
        <SecretInput
          what="answer"
          placeholder="Enter your secret answer"
          value={draft.answer}
          onChange={(answer) => change({ answer })}
        />
        {isAnswerShort(draft) && <span className="error">Answer must be at least 2 characters.</span>}
      </Field>
    </Details>
  );
}

/** Where the codes go. */
export function EmailFields({ draft, change }: DetailFieldsProps) {
  return (
    <Details
      title="Recovery Email Configuration"
      note="Used to deliver the one-time verification OTP code when recovering your PIN."
    >
      <Field label="Recovery Email Address">
        <input
          className={fieldCls}
          type="email"
          autoComplete="email"
          placeholder="name@example.com"
          value={draft.email}
          onChange={(event) => change({ email: event.target.value })}
        />
        {isEmailWrong(draft) && <span className="error">Please enter a valid email format.</span>}
      </Field>
    </Details>
  );
}

function Details({ title, note, children }: { title: string; note: string; children: ReactNode }) {
  return (
    <section className="grid gap-3 border-t pt-5">
      <div>
        <h3 className="title">{title}</h3>
        <p className="small">{note}</p>
      </div>
      {children}
    </section>
  );
}
