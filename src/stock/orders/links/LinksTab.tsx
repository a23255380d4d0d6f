import { Link2 } from "lucide-react";
import { Empty } from "@/kit/Empty";
import { useBiz } from "@/store/useBiz";
import { Received } from "./Received";
import { YourLinks } from "./YourLinks";

/** Ordering without the app: what has come in through the links, and the links themselves. */
export function LinksTab() {
  const account = useBiz((state) => state.user?.uid);
  const bizId = useBiz((state) => state.activeBizId);
  if (!account)
    return (
      <Empty
        icon={<Link2 />}
        title="Sign in to use order links"
        sub="Order links need your account, so orders from parties reach this business safely. Sign in from Settings → Data, then come back here."
      />
    );
  return (
    <div key={`${account} ${bizId}`} className="grid grid-cols-1 items-start gap-6 min-[75rem]:grid-cols-2">
      <Received />
      <YourLinks />
    </div>
  );
}
