import { Mic, RefreshCw } from "lucide-react";
import { Btn } from "@/kit/Btn";
import { useT } from "@/language/useT";
import { useChat, useChatState } from "../chat/useChat";

/** Starts and stops listening; its ring follows the voice. */
export function MicButton() {
  const t = useT();
  const { voice } = useChat();
  const mic = useChatState((state) => state.mic);
  const level = useChatState((state) => state.level);
  const busy = useChatState((state) => state.busy);
  const label = t(mic === "recording" ? "ai_mic_stop" : "ai_mic");

  return (
    <Btn
      tone="icon"
      className="relative rounded-full"
      aria-label={label}
      title={label}
      aria-pressed={mic === "recording"}
      disabled={busy || mic === "transcribing"}
      onClick={() => void voice.toggle()}
    >
      {mic === "recording" && <i className="mic-ring" style={{ scale: 1 + Math.min(2.2 * level, 0.55) }} />}
      {mic === "transcribing" ? <RefreshCw className="spin" /> : <Mic className="relative" />}
    </Btn>
  );
}
