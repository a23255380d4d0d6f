import { useBiz } from "@/store/useBiz";

/** Says, before the open business is taken off this device, what no other place has of it. */
export function UnsentNote() {
  const pending = useBiz((state) => state.liveSync.pending);
  if (pending === 0) return null;
  return (
    <b className="neg block">
      {pending === 1 ? "1 change is" : `${pending} changes are`} only on this device, and would be lost. Go online and
      wait for “Synced” first.
    </b>
  );
}
