import { Eye } from "lucide-react";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { useT } from "@/language/useT";
import type { AssistantMessage } from "./messages";
import { useChat, useChatState, useIsOwner } from "./useChat";

const PROMISES = ["ai_consent_1", "ai_consent_2", "ai_consent_3", "ai_consent_4"] as const;

/** Asks the owner whether the assistant may read the books. */
export function ConsentCard({ message: { id, choice } }: { message: AssistantMessage }) {
  const t = useT();
  const chat = useChat();
  const busy = useChatState((state) => state.busy);

  return (
    <Card as="section" aria-label={t("ai_consent_title")} className="grid gap-3">
      <h2 className="text-md">{t("ai_consent_title")}</h2>
      <ul className="grid list-disc gap-2 ps-5 text-sm text-ink-2">
        {PROMISES.map((key) => (
          <li key={key}>{t(key)}</li>
        ))}
      </ul>
      {choice ? (
        <p className="font-semibold">{t(choice === "yes" ? "ai_allowed" : "ai_denied_done")}</p>
      ) : (
        <div className="flex flex-wrap gap-2">
          <Btn disabled={busy} onClick={() => void chat.answerConsent(id, "yes")}>
            {t("ai_allow")}
          </Btn>
          <Btn tone="ghost" disabled={busy} onClick={() => void chat.answerConsent(id, "no")}>
            {t("ai_deny")}
          </Btn>
        </div>
      )}
    </Card>
  );
}

/** Says that the books are being read, for as long as they are, and turns that off. */
export function DataLine() {
  const t = useT();
  const chat = useChat();
  const isOwner = useIsOwner();
  const isAllowed = useChatState((state) => state.consent === "yes");
  if (!isOwner || !isAllowed) return null;

  return (
    <p className="small flex flex-wrap items-center justify-center gap-x-1.5">
      <Eye className="i-s" />
      {t("ai_data_on")} ·
      <button type="button" className="link min-h-6" onClick={chat.turnOff}>
        {t("ai_turn_off")}
      </button>
    </p>
  );
}
