import { RestError } from "../../shared/restRequest";
import type { CloudOutcome } from "./cloudActions";

const SIGNED_OUT = "Signed out. Sign in again and retry.";
const NO_NETWORK = "No internet or the server is slow. Try again.";

export const refused = (error: string): CloudOutcome => ({ ok: false, error });

/** A failure in the owner's words. */
export function failure(error: unknown): CloudOutcome {
  if (error instanceof RestError) return refused(error.kind === "auth" ? SIGNED_OUT : NO_NETWORK);
  return refused((error as Error | null)?.message || "Sync failed");
}

/** The same for a cycle of live sync. */
export function cycleFailure(code: string): CloudOutcome {
  if (code === "SIGNED_OUT") return refused(SIGNED_OUT);
  return refused(code === "OFFLINE" || code.startsWith("HTTP_5") ? NO_NETWORK : "Sync failed");
}
