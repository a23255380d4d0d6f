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

/** The members of a JSON reply; anything else has none. */
export async function fieldsOf(response: Response): Promise<Record<string, unknown>> {
  const body: unknown = await response.json().catch((error: unknown) => {
    if (isSilence(error)) throw error;
  });
  return Object(body) as Record<string, unknown>;
}
