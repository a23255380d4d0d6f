import { History, Trash2 } from "lucide-react";
import { useState } from "react";
import { fmtDate } from "@/base/dates";
import { Btn } from "@/kit/Btn";
import { Modal } from "@/kit/Modal";
import { Row } from "@/kit/Row";
import { useT } from "@/language/useT";
import type { AiChat } from "@/store/records/workspace";
import { useBiz } from "@/store/useBiz";
import { useChat, useChatState, useIsOwner } from "./useChat";

/** The owner's button "Chats" and the list behind it. */
export function SavedChats() {
  const t = useT();
  const chat = useChat();
  const saved = useBiz((state) => state.aiChats);
  const busy = useChatState((state) => state.busy);
  const [isOpen, setIsOpen] = useState(false);
  if (!useIsOwner()) return null;

  function open(one: AiChat) {
    setIsOpen(false);
    chat.openSaved(one);
  }

  return (
    <>
      {saved.length > 0 && (
        <Btn tone="ghost" className="max-sm:px-3" disabled={busy} onClick={() => setIsOpen(true)}>
          <History className="max-sm:m-0" />
          <span className="max-sm:sr-only">{t("ai_history")}</span>
        </Btn>
      )}
      <Modal open={isOpen} onClose={() => setIsOpen(false)} title={t("ai_history")}>
        {saved.length === 0 ? (
          <p className="muted">{t("ai_history_empty")}</p>
        ) : (
          <ul className="rows bleed">
            {saved.map((one) => (
              <li key={one.id} className="flex items-center pe-3">
                <Row
                  as="button"
                  className="min-w-0 flex-1 text-start"
                  title={one.title}
                  sub={fmtDate(String(one.updatedAt).slice(0, 10))}
                  onClick={() => open(one)}
                />
                <Btn tone="icon" aria-label={t("ai_delete_chat")} onClick={() => chat.deleteSaved(one.id)}>
                  <Trash2 />
                </Btn>
              </li>
            ))}
          </ul>
        )}
      </Modal>
    </>
  );
}
