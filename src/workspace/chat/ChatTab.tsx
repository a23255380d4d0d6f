import { RefreshCw } from "lucide-react";
import { useStore } from "zustand";
import { cn } from "@/base/classNames";
import { Card } from "@/kit/Card";
import { ConversationPanel } from "./ConversationPanel";
import { MessagePane } from "./MessagePane";
import type { TeamChat } from "./teamChat";

/** The team's chat: the conversations beside the messages of one; on a phone, one or the other. */
export function ChatTab({ chat }: { chat: TeamChat }) {
  const isOpen = useStore(chat.view, (view) => view.isOpen);
  const onPhone = useStore(chat.view, (view) => view.onPhone);
  return (
    <Card pad="none" className="flex overflow-hidden sm:h-[calc(100dvh-17rem)] sm:min-h-96 lg:h-[calc(100dvh-12.5rem)]">
      {isOpen && (
        <>
          <ConversationPanel
            chat={chat}
            className={cn("w-full sm:w-60 lg:w-72 sm:flex-none sm:border-e", onPhone !== "list" && "max-sm:hidden")}
          />
          <MessagePane
            chat={chat}
            className={cn("max-sm:h-[calc(100dvh-21rem)] max-sm:min-h-80", onPhone !== "messages" && "max-sm:hidden")}
          />
        </>
      )}
    </Card>
  );
}

/** Turns while the relay is being asked. It stands still in between, or the tabs would jump every six seconds. */
export function PollMark({ chat }: { chat: TeamChat }) {
  const isPolling = useStore(chat.view, (view) => view.isPolling);
  return <RefreshCw className={isPolling ? "spin" : "opacity-40"} />;
}
