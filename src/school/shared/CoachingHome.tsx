import { loadedLater } from "@/kit/loadedLater";
import { useT } from "@/language/useT";

const Coaching = loadedLater(async () => (await import("../workshop/coaching/CoachingView")).CoachingView);

/** Students, batches and fees as the home of a coaching class. No other business loads them. */
export function CoachingHome() {
  const t = useT();
  return (
    <>
      <h1 className="sr-only">{t("home")}</h1>
      <Coaching />
    </>
  );
}
