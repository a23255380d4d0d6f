import { lazy, Suspense } from "react";

const Coaching = lazy(async () => ({ default: (await import("../workshop/coaching/CoachingView")).CoachingView }));

/** Students, batches and fees as the home of a coaching class. No other business loads them. */
export function CoachingHome() {
  return (
    <Suspense>
      <h1 className="sr-only">Home</h1>
      <Coaching />
    </Suspense>
  );
}
