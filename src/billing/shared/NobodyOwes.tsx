import { WarnNote } from "@/kit/Note";
import { isNobody, WALK_IN } from "./customers/findCustomers";

/** Warns that a bill on credit names nobody who could be asked for the money. It may be saved all the same. */
export function NobodyOwes({ buyer }: { buyer: string }) {
  if (!isNobody(buyer)) return null;
  return (
    <div className="span-all" role="alert">
      <WarnNote>
        Nobody is named, so the udhar will be that of “{WALK_IN}”. Add the customer&apos;s name to collect it later.
      </WarnNote>
    </div>
  );
}
