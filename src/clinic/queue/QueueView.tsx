import { Clock } from "lucide-react";
import { useMemo, useState } from "react";
import { counted } from "@/base/counted";
import { idOf } from "@/base/lists";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { ListTools, PageList } from "@/kit/PageList";
import { SearchInput } from "@/kit/SearchInput";
import { Segmented } from "@/kit/Segmented";
import { ListSection } from "../parts/ListSection";
import { usePractice } from "../parts/usePractice";
import { OpdQueueRow } from "./OpdQueueRow";
import { QUEUE_TABS, queueRows, type QueueTab, type TodaysQueue, type Variant } from "./todaysQueue";
import { VARIANTS } from "./variants";

const TABS = Object.keys(QUEUE_TABS) as QueueTab[];

/** Today's tokens, with tabs by status and a search. */
export function QueueView({ queue, variant, onIssue }: { queue: TodaysQueue; variant: Variant; onIssue: () => void }) {
  const words = VARIANTS[variant];
  const { fee } = usePractice();
  const [tab, setTab] = useState<QueueTab>("all");
  const [search, setSearch] = useState("");
  const rows = useMemo(() => queueRows(queue[tab], search, variant), [queue, tab, search, variant]);
  const tabs = TABS.map((value) => ({ value, label: `${QUEUE_TABS[value]} (${queue[value].length})` }));

  return (
    <ListSection
      title={words.listTitle}
      sub={words.listSub}
      action={variant === "centre" && <Badge>{counted(rows.length, "record")}</Badge>}
    >
      <ListTools>
        <Segmented label="Status" options={tabs} value={tab} onChange={setTab} />
        <SearchInput placeholder={words.search} value={search} onChange={setSearch} />
      </ListTools>
      <PageList
        items={rows}
        keyOf={idOf}
        label={words.listTitle}
        rowHeights={[170, 94]}
        empty={
          <Empty
            icon={<Clock />}
            title={words.empty}
            sub={words.emptySub}
            action={
              <Btn tone="ghost" onClick={onIssue}>
                Issue Walk-in Token
              </Btn>
            }
          />
        }
      >
        {(token) => <OpdQueueRow token={token} variant={variant} defaultFee={fee} />}
      </PageList>
    </ListSection>
  );
}
