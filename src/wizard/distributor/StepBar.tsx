import { DISTRIBUTOR_STEPS } from "./form";

/** How far the owner has come, at a glance; the heading below says it in words. */
export function StepBar({ step }: { step: number }) {
  return (
    <div className="wiz-bar" aria-hidden>
      {DISTRIBUTOR_STEPS.map((name, at) => (
        <i key={name} data-done={at <= step} />
      ))}
      <b>
        {step + 1}/{DISTRIBUTOR_STEPS.length}
      </b>
    </div>
  );
}
