import { useEffect, useState } from "react";
import { useBiz } from "@/store/useBiz";
import { type TeamChat, createTeamChat } from "./teamChat";

/** The chat of the workspace. It talks to the relay only while its tab is showing. */
export function useTeamChat(isShowing: boolean): TeamChat {
  const [chat] = useState(() => createTeamChat(useBiz));
  useEffect(() => chat.open(), [chat]);
  useEffect(() => (isShowing ? chat.poll() : undefined), [chat, isShowing]);
  return chat;
}
