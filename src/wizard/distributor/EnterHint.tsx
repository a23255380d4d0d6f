import { useT } from "@/language/useT";

/** Tells who sits at a keyboard how to get on, with the key drawn as a key. */
export function EnterHint() {
  const [before, after] = useT()("ob_enter_hint").split("Enter");
  return (
    <p className="small only-mouse text-center max-sm:hidden">
      {before}
      {after !== undefined && <span className="kbd">Enter</span>}
      {after}
    </p>
  );
}
