import { MessageSquareHeart, Trash2 } from "lucide-react";
import { idOf } from "@/base/lists";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import { PageList } from "@/kit/PageList";
import { useBiz } from "@/store/useBiz";
import { FeedbackQR } from "./FeedbackQR";
import { FeedbackRow } from "./FeedbackRow";

/** What customers think: through the QR, and as noted by hand. */
export function FeedbackTab() {
  const bizId = useBiz((state) => state.activeBizId) || "default";
  const feedbacks = useBiz((state) => state.feedbacks);
  return (
    <>
      <FeedbackQR key={bizId} bizId={bizId} />
      <SectionHead title="Your notes (manual — entries that arrived from the QR are listed above)" />
      <PageList
        label="Your notes"
        items={feedbacks}
        keyOf={idOf}
        rowHeights={[96, 84]}
        empty={
          <Empty
            icon={<MessageSquareHeart />}
            title="No manual feedback yet"
            sub="Add notes yourself, or share the QR above for online feedback."
          />
        }
      >
        {({ id, customer, source, rating, note, date }) => (
          <FeedbackRow
            {...{ rating, note, date }}
            name={customer}
            source={source === "website" ? "WEBSITE" : "MANUAL"}
            end={
              <Btn
                tone="icon"
                aria-label="Delete feedback"
                onClick={() => useBiz.getState().crmDelete("feedbacks", id)}
              >
                <Trash2 />
              </Btn>
            }
          />
        )}
      </PageList>
    </>
  );
}
