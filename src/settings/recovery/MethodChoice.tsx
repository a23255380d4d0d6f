import { type ReactNode, useId } from "react";
import { Badge } from "@/kit/Badge";
import type { Method } from "./recoveryDraft";

const OPTIONS: { value: Method; title: ReactNode; description: ReactNode }[] = [
  {
    value: "both",
    title: (
      <>
        Both <Badge tone="green">Recommended</Badge>
      </>
    ),
    description: (
      <>
        Require successful verification of <b>both</b> the saved security question and a valid OTP sent to your recovery
        email before allowing the PIN to be reset. Provides dual-layer verification.
      </>
    ),
  },
  {
    value: "question",
    title: "Security Question Only",
    description:
      "Verify your saved security question and secret answer before allowing PIN recovery. Suitable if you operate offline or without email access.",
  },
  {
    value: "otp",
    title: "Recovery Email OTP Only",
    description:
      "Send a one-time verification code (OTP) to your saved recovery email. You must enter the valid code before being allowed to reset your PIN.",
  },
];

interface MethodChoiceProps {
  value: Method;
  onChange: (method: Method) => void;
  /** Those on offer. */
  ways: readonly Method[];
}

/** By what an owner who forgot the PIN proves who he is. */
export function MethodChoice({ value, onChange, ways }: MethodChoiceProps) {
  const id = useId();
  return (
    <fieldset>
      <legend className="title">How would you like to recover your PIN if you forget it?</legend>
      <p className="small">Choose the recovery verification method that will be required during PIN reset.</p>
      <div className="mt-3 grid gap-2">
        {OPTIONS.filter((option) => ways.includes(option.value)).map((option) => (
          <label key={option.value} className="choice items-start justify-start gap-3 p-3 text-start">
            <input
              type="radio"
              name={id}
              className="peer"
              aria-labelledby={`${id}${option.value}`}
              aria-describedby={`${id}${option.value}-note`}
              checked={option.value === value}
              onChange={() => onChange(option.value)}
            />
            <span className="mt-0.5 size-4 flex-none rounded-full border-[1.5px] border-muted peer-checked:border-5 peer-checked:border-accent" />
            <span>
              <span id={`${id}${option.value}`} className="flex items-center gap-2 text-ink">
                {option.title}
              </span>
              <span id={`${id}${option.value}-note`} className="mt-1 block font-normal text-ink-2">
                {option.description}
              </span>
            </span>
          </label>
        ))}
      </div>
    </fieldset>
  );
}
