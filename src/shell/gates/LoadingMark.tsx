import { BrandMark } from "@/kit/BrandMark";
import { Logo } from "@/kit/Logo";

/** Fills the screen while the code of the next one is on its way. */
export function LoadingMark() {
  return (
    <output className="grid min-h-dvh place-content-center justify-items-center gap-3" aria-label="Loading">
      <span className="animate-pulse rounded-lg bg-surface p-2 shadow-[var(--shadow-sheet)]">
        <Logo />
      </span>
      <b className="text-xl">
        <BrandMark />
      </b>
    </output>
  );
}
