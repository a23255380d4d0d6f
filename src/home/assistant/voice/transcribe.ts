import { urlText } from "@/base/links";
import { textOf } from "@/base/unknown";
import { uploadTime } from "@/platform/uploadTime";
import { ATTEMPTS, type Endpoint, fieldsOf, isSilence, NO_ANSWER, PATIENCE } from "../endpoint";

/** The error of a website that cannot be reached, or does not transcribe. */
export const OFFLINE = "offline";

/** Has the website write down what was said. Never fails. */
export async function transcribe(
  { network, base }: Endpoint,
  audio: Blob,
  lang: string,
  signal?: AbortSignal,
): Promise<{ text: string } | { error: string }> {
  const timeout = uploadTime(PATIENCE.timeout, audio.size);
  const request = { method: "POST", headers: { "Content-Type": audio.type }, body: audio, signal, timeout };
  let failure: string | undefined;
  for (let made = 0; base && made < ATTEMPTS && !signal?.aborted; made++) {
    try {
      const response = await network.request(`${base}/api/transcribe?lang=${urlText(lang)}`, request);
      const { ok, text, error } = await fieldsOf(response);
      if (ok) return { text: textOf(text) };
      if (![404, 405].includes(response.status)) failure ??= textOf(error) || `Error ${response.status}`;
    } catch (error) {
      failure ??= isSilence(error) ? NO_ANSWER : OFFLINE;
      if (isSilence(error)) break;
    }
  }
  return { error: failure ?? OFFLINE };
}
