import type { Network } from "@/platform/platform";

/** The maker's website as the assistant reaches it. `base` is empty in a build that names none. */
export interface Endpoint {
  network: Network;
  base: string;
}

export const NO_ASSISTANT = "No website service is set up for this app, so Ravel cannot answer here. Nothing is sent.";

/** Every request is tried twice. */
export const ATTEMPTS = 2;
/** An answer takes its time to think, and may then stream for as long as it likes. */
export const PATIENCE = { timeout: 45_000, untilSilent: true };

/** The members of a JSON reply; anything else has none. */
export async function fieldsOf(response: Response): Promise<Record<string, unknown>> {
  return Object(await response.json().catch(() => null)) as Record<string, unknown>;
}
