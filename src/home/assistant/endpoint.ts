import type { Network } from "@/platform/platform";

/** The maker's website as the assistant reaches it. `base` is empty in a build that names none. */
export interface Endpoint {
  network: Network;
  base: string;
}

export const NO_ASSISTANT = "No website service is set up for this app, so Ravel cannot answer here. Nothing is sent.";

/** Every request is tried twice. */
export const ATTEMPTS = 2;
/** A long answer streams for more than the usual 20 seconds. */
export const TIMEOUT_MS = 120_000;

/** The members of a JSON reply; anything else has none. */
export async function fieldsOf(response: Response): Promise<Record<string, unknown>> {
  return Object(await response.json().catch(() => null)) as Record<string, unknown>;
}
