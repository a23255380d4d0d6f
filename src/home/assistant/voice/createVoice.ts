import type { TextKey } from "@/language/texts";
import type { Microphone, Recording } from "@/platform/device";
import type { Endpoint } from "../endpoint";
import { recordVoice } from "./recordVoice";
import { OFFLINE, transcribe } from "./transcribe";

export type MicState = "idle" | "recording" | "transcribing";

interface Listener {
  lang(): string;
  onState(state: MicState): void;
  onLevel(level: number): void;
  onNote(key: TextKey): void;
  onText(text: string): void;
}

/** The microphone button: records a question and has it written down. */
export function createVoice(microphone: Microphone, endpoint: Endpoint, listener: Listener) {
  /** From the tap until the text has come, so also while the user is asked for the microphone. */
  let run: { stopper: AbortController; recording?: Recording } | undefined;

  async function listen(mine: NonNullable<typeof run>) {
    const { signal } = mine.stopper;
    const opened = await microphone.record();
    if (signal.aborted) return opened.ok ? opened.recording.stop() : undefined;
    if (!opened.ok) return listener.onNote(opened.error === "refused" ? "ai_mic_denied" : "ai_mic_none");

    mine.recording = opened.recording;
    listener.onState("recording");
    const audio = await recordVoice(opened.recording, listener.onLevel);
    if (signal.aborted || !audio) return;

    listener.onState("transcribing");
    const result = await transcribe(endpoint, audio, listener.lang(), signal);
    if (signal.aborted) return;
    if ("error" in result) listener.onNote(result.error === OFFLINE ? "ai_mic_offline" : "ai_mic_failed");
    else if (result.text.trim()) listener.onText(result.text);
    else listener.onNote("ai_mic_unclear");
  }

  /** Ends a recording; what was said is still written down. */
  const stop = () => run?.recording?.stop();

  function end() {
    run = undefined;
    listener.onState("idle");
  }

  return {
    available: microphone.available && endpoint.base !== "",
    stop,

    async toggle() {
      if (run) return stop();
      const mine = (run = { stopper: new AbortController() });
      await listen(mine);
      if (run === mine) end();
    },

    /** Ends it all: nothing is sent, and nothing comes of it. */
    cancel() {
      run?.stopper.abort();
      stop();
      end();
    },
  };
}
