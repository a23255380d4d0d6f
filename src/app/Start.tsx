import { type ComponentType, Suspense } from "react";
import { DialogPlace } from "@/kit/useDialog";
import { lobby } from "@/platform/stage";
import { Door } from "@/shell/gates/Door";
import { isDoor } from "@/shell/gates/gate";
import { LoadingMark } from "@/shell/gates/LoadingMark";
import { useShownPath } from "@/shell/gates/shownPath";
import { useGate } from "@/shell/gates/useGate";
import { useStartUp } from "@/shell/gates/useStartUp";

/**
 * The first page: only the door. Router, frame and dictionary (`Program`) arrive while the PIN is typed; they draw
 * themselves beside it.
 */
export function Start({ Program }: { Program: ComponentType }) {
  useStartUp();
  const gate = useGate(useShownPath(({ path }) => path));
  if (isDoor(gate))
    return (
      <DialogPlace value={lobby}>
        <Door gate={gate} />
      </DialogPlace>
    );
  return (
    <Suspense fallback={<LoadingMark />}>
      <Program />
    </Suspense>
  );
}
