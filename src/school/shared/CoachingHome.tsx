import { loadedLater } from "@/kit/loadedLater";

const Coaching = loadedLater(async () => (await import("../workshop/coaching/CoachingView")).CoachingView);

/** Students, batches and fees as the home of a coaching class. No other business loads them. */
export function CoachingHome() {
  return (
    <>
      <h1 className="sr-only">Home</h1>
      <Coaching />
    </>
  );
}
