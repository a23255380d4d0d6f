import { MessageCircle } from "lucide-react";
import { idOf } from "@/base/lists";
import { inr } from "@/base/money";
import { Money } from "@/kit/Money";
import { Row } from "@/kit/Row";
import { Figures, Stat } from "@/kit/Stat";
import { VirtualList } from "@/kit/VirtualList";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { ChatLink } from "../parts/buttons";
import { Sheet } from "../parts/Sheet";
import { type Account, feeFigures } from "./coaching";

/** How much of the fees has come in, and who still owes. */
export function FeeAnalytics({ accounts }: { accounts: readonly Account[] }) {
  const t = useT();
  const fees = useBiz((state) => state.fees);
  const batches = useBiz((state) => state.batches.length);
  const { expected, collected, pending, percent } = feeFigures(accounts, fees);
  const defaulters = accounts.filter(({ due }) => due > 0);

  return (
    <>
      <Figures>
        <Stat label="Expected" value={inr(expected)} />
        <Stat
          label={t("collected_word")}
          value={inr(collected)}
          tone="pos"
          sub={percent !== undefined && `${percent}%`}
        />
        <Stat label={t("pending")} value={inr(pending)} tone={pending > 0 ? "neg" : "ink"} />
        <Stat label="Students" value={accounts.length} sub={`${batches} batches`} />
      </Figures>
      <Sheet title="Defaulters" none="Everyone is clear — nothing pending!">
        {defaulters.length > 0 && (
          <VirtualList label="Defaulters" items={defaulters} keyOf={idOf}>
            {(account) => <Defaulter account={account} />}
          </VirtualList>
        )}
      </Sheet>
    </>
  );
}

function Defaulter({ account: { name, due, parentPhone } }: { account: Account }) {
  const reminder = parentPhone && (
    <ChatLink
      className="btn btn-icon"
      aria-label={`WhatsApp: ${name}`}
      phone={parentPhone}
      text={`Hi, the fees for ${name} are pending.`}
    >
      <MessageCircle />
    </ChatLink>
  );
  return (
    <Row
      title={name}
      end={
        <span className="grid grid-cols-[auto_var(--control)] items-center gap-2">
          <Money value={due} className="neg" />
          {reminder}
        </span>
      }
    />
  );
}
