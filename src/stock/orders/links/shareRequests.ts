import { ORDER_LINK_BASE } from "@/base/config";
import { done, type Shape } from "@/base/reply";
import { type Caller, RestError, entriesAt, restRequest } from "@/vault/shared/restRequest";

/** Publishes what an order link shows. */
export async function sharePut(platform: Caller, token: string, bizId: string, snapshot: object): Promise<void> {
  await restRequest(platform, "/api/share", done, { method: "PUT", body: { token, bizId, snapshot }, timeout: 30_000 });
}

/** Withdraws an order link for good. */
export async function shareDelete(platform: Caller, token: string): Promise<void> {
  await restRequest(platform, "/api/share", done, { method: "DELETE", body: { token } });
}

/** What parties and salesmen have sent through the links of a business. */
export const shareInbox = <Entry>(platform: Caller, bizId: string, entry: Shape<Entry>) =>
  entriesAt(platform, `/api/share/inbox?bizId=${encodeURIComponent(bizId)}`, entry);

/** Takes entries out of the inbox. */
export async function shareAck(platform: Caller, ids: string[]): Promise<void> {
  if (ids.length > 0) await restRequest(platform, "/api/share/ack", done, { method: "POST", body: { ids } });
}

/** Where a party opens its link. */
export const orderLinkUrl = (token: string): string => `${ORDER_LINK_BASE}/o/${token}`;

const FAILURES = {
  auth: "Your sign-in has expired. Sign in again from Settings → Data.",
  timeout: "No reply from the server. Check the internet and try again.",
  net: "Could not reach the server. Check the internet and try again.",
};

/** Why one of these requests failed, in the words of the shop. */
export const shareErrorText = (error: unknown): string =>
  error instanceof RestError ? FAILURES[error.kind] : "Something went wrong. Try again.";
