import { type ComponentType, Suspense, useState } from "react";
import { Door } from "@/shell/gates/Door";
import { isDoor } from "@/shell/gates/gate";
import { LoadingMark } from "@/shell/gates/LoadingMark";
import { useGate } from "@/shell/gates/useGate";
import { useStartUp } from "@/shell/gates/useStartUp";

/**
 * The first page: only the door. Router, frame and dictionary (`Pages`) arrive while the PIN is typed; once somebody is
 * let in they take over for good, and show the door themselves when the business is locked again.
 */
export function Start({ path, Pages }: { path: string; Pages: ComponentType }) {
  useStartUp();
  const gate = useGate(path);
  const [wasOpen, setWasOpen] = useState(false);
  if (!isDoor(gate) && !wasOpen) setWasOpen(true);

  if (isDoor(gate) && !wasOpen) return <Door gate={gate} />;
  return (
    <Suspense fallback={<LoadingMark />}>
      <Pages />
    </Suspense>
  );
}
