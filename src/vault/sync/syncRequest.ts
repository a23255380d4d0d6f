import { MAKER_API_BASE } from "@/base/config";
import { object, type Reading } from "@/base/reply";
import type { Platform } from "@/platform/platform";
import { uploadTime } from "@/platform/uploadTime";
import { isFields } from "../journal/journalOps";

const TIMEOUT = 30_000;

/** Why a sync stopped. `status` is that of the server's reply, 0 without one. */
export class SyncError extends Error {
  readonly code: string;
  readonly status: number;

  constructor(code: string, status = 0) {
    super(code);
    this.code = code;
    this.status = status;
  }
}

export const codeOf = (error: unknown): string => (error instanceof SyncError ? error.code : "ERROR");

interface SyncOptions {
  method?: "GET" | "POST" | "PUT" | "DELETE";
  /** Sent as JSON; a file holds JSON already. */
  body?: object;
  signal?: AbortSignal;
}

export type SyncRequest = <Reply>(path: string, reading: Reading<Reply>, options?: SyncOptions) => Promise<Reply>;

/** For a request whose reply says no more than that it was accepted. */
export const accepted = object({});

/** Asks the sync server in the name of the signed-in account. Every failure is a `SyncError`. */
export function createSyncRequest({ network, signIn }: Pick<Platform, "network" | "signIn">): SyncRequest {
  const offline = (): never => {
    throw new SyncError("OFFLINE");
  };

  return async (path, reading, { method = "GET", body, signal } = {}) => {
    const token = await signIn.idToken().catch(() => null);
    if (!token) throw new SyncError("SIGNED_OUT", 401);
    const sent = !body || body instanceof Blob ? body : JSON.stringify(body);
    const response = await network
      .request(MAKER_API_BASE + path, {
        method,
        headers: { Authorization: `Bearer ${token}`, ...(sent && { "Content-Type": "application/json" }) },
        body: sent,
        signal,
        timeout: uploadTime(TIMEOUT, typeof sent === "string" ? sent.length : (sent?.size ?? 0)),
        untilSilent: method === "GET",
      })
      .catch(offline);
    if ("file" in reading && response.ok) return reading.file(await response.blob().catch(offline));
    const reply = fieldsOf(await response.text().catch(offline));
    if (response.ok && reply?.ok !== false && !("file" in reading)) {
      try {
        return reading(reply);
      } catch {
        // Such as the page with which a public network asks for a login: the request never reached our server.
        return offline();
      }
    }
    throw new SyncError(typeof reply?.code === "string" ? reply.code : `HTTP_${response.status}`, response.status);
  };
}

/** The same for requests below a business's address. */
export function createBusinessRequest(platform: Pick<Platform, "network" | "signIn">, bizId: string): SyncRequest {
  const request = createSyncRequest(platform);
  return (path, reading, options) => request(`/api/sync/${encodeURIComponent(bizId)}/${path}`, reading, options);
}

/** What a reply says; nothing when it is no JSON. */
function fieldsOf(text: string) {
  try {
    const reply: unknown = JSON.parse(text || "{}");
    return isFields(reply) ? reply : {};
  } catch {
    return undefined;
  }
}
