import type { Recording } from "@/platform/device";

const CHECK_MS = 100;
const SPEECH_LEVEL = 0.06;
const LONGEST_MS = 30_000;
const PAUSE_MS = 1500;
const PATIENCE_MS = 8000;

/** Lets a recording run until the speaker pauses, and gives its sound; null when nobody spoke. */
export async function recordVoice(recording: Recording, onLevel: (level: number) => void): Promise<Blob | null> {
  const start = Date.now();
  let lastHeard: number | undefined;
  const checks = setInterval(() => {
    const now = Date.now();
    const level = recording.level();
    onLevel(level);
    if (level > SPEECH_LEVEL) lastHeard = now;
    const isQuiet = lastHeard === undefined ? now - start >= PATIENCE_MS : now - lastHeard >= PAUSE_MS;
    if (isQuiet || now - start >= LONGEST_MS) recording.stop();
  }, CHECK_MS);
  const audio = await recording.audio;
  clearInterval(checks);
  return lastHeard === undefined ? null : audio;
}
