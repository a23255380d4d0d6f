import type { Network } from "@/platform/platform";

/** The maker's website as the assistant reaches it. `base` is empty in a build that names none. */
export interface Endpoint {
  network: Network;
  base: string;
}

export const NO_ASSISTANT = "No website service is set up for this app, so Ravel cannot answer here. Nothing is sent.";

export const NO_ANSWER = "The assistant does not answer. Try again in a moment.";

/** Every request is tried twice, unless the website has kept silent for all of its time. */
export const ATTEMPTS = 2;
/** An answer takes its time to think, and may then stream for as long as it likes. */
export const PATIENCE = { timeout: 45_000, untilSilent: true };

/** Tells whether a request failed because nothing was heard for too long. */
export const isSilence = (error: unknown) => Object(error).name === "TimeoutError";

/** Reads a reply piece by piece, and tells what broke it off: `json()` would call silence a lost connection. */
export async function readReply({ body }: Response, onText?: (text: string) => void) {
  const reader = body?.getReader();
  const decoder = new TextDecoder();
  let text = "";
  try {
    for (let piece = await reader?.read(); piece && !piece.done; piece = await reader?.read()) {
      text += decoder.decode(piece.value, { stream: true });
      onText?.(text);
    }
    return { text };
  } catch (failure) {
    return { text, failure };
  }
}

/** The members of a JSON reply; anything else has none. */
export async function fieldsOf(response: Response): Promise<Record<string, unknown>> {
  const { text, failure } = await readReply(response);
  if (isSilence(failure)) throw failure;
  try {
    return Object(JSON.parse(text)) as Record<string, unknown>;
  } catch {
    return {};
  }
}
