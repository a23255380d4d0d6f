import { Inbox } from "lucide-react";
import { useState } from "react";
import { WEBSITE_BASE } from "@/base/config";
import { waLink } from "@/base/links";
import { ShareSheet, type ShareSpec } from "@/documents/share/ShareSheet";
import { Card, SectionHead } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import { InfoNote } from "@/kit/Note";
import { useT } from "@/language/useT";
import { NO_WEBSITE } from "@/settings/shared/websiteClient";
import { useBiz } from "@/store/useBiz";
import { FeedbackRow } from "./FeedbackRow";
import { feedbackLink } from "./inboxClient";
import { QrCard, type QrCardProps } from "./QrCard";
import { QrForm } from "./QrForm";
import { PICTURE_NAME, QrPreview } from "./QrPreview";
import { type QrSettings, USUAL_MESSAGE } from "./savedQr";
import { type FeedbackQr, useFeedbackQr } from "./useFeedbackQr";

/** The QR that customers scan, and the inbox in which their answers land. */
export function FeedbackQR({ bizId }: { bizId: string }) {
  const t = useT();
  const name = useBiz((state) => state.business.name);
  const qr = useFeedbackQr(bizId);
  const { config } = qr;
  const [typed, setTyped] = useState<QrSettings>({
    mode: config?.mode ?? "form",
    message: config?.message || USUAL_MESSAGE,
    googleUrl: config?.googleUrl ?? "",
  });
  const [isSharing, setSharing] = useState(false);
  const card = config && { name, message: config.message || typed.message, link: feedbackLink(config.code) };
  const share = () => setSharing(true);

  return (
    <>
      <div className="grid items-start gap-4 lg:auto-cols-fr lg:grid-flow-col">
        <Card className="grid min-w-0 gap-3 wrap-anywhere">
          <SectionHead title="Feedback QR" sub={WEBSITE_BASE && (card ? `Live: ${card.link}` : t("fq_no_code"))} />
          {WEBSITE_BASE ? (
            <QrForm qr={qr} typed={typed} onChange={setTyped} onShare={share} />
          ) : (
            <InfoNote>{NO_WEBSITE}</InfoNote>
          )}
        </Card>
        {card && <QrPreview card={card} onShare={share} onError={qr.setError} />}
      </div>
      {config?.mode === "form" && <Arrived {...qr} />}
      {card && isSharing && <ShareSheet open spec={shareSpec(card)} onClose={() => setSharing(false)} />}
    </>
  );
}

function Arrived({ messages, isLoading }: FeedbackQr) {
  const t = useT();
  if (messages.length === 0)
    return !isLoading && <Empty icon={<Inbox />} title={t("fq_inbox_t")} sub={t("fq_inbox_s")} />;
  return (
    <Card as="ul" pad="none" className="rows" aria-label="Inbox">
      {messages.map(({ id, created_at, ...message }) => (
        <li key={id}>
          <FeedbackRow {...message} source="ONLINE" date={created_at.slice(0, 10)} />
        </li>
      ))}
    </Card>
  );
}

function shareSpec(card: QrCardProps): ShareSpec {
  const text = `${card.name} — share your feedback: ${card.link}`;
  const imageNode = <QrCard {...card} use="shared" />;
  return { title: "Feedback QR", text, textHref: waLink("", text), imageName: PICTURE_NAME, imageNode };
}
