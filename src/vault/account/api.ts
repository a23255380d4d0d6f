import { done, maybe, object, text } from "@/base/reply";
import { textOf } from "@/base/unknown";
import type { BusinessListEntry } from "@/store/session/sessionFields";
import { isFields } from "../journal/journalOps";
import { type CopyWithKeys, readSealed } from "../keeper/sealedCopy";
import { EDITION, INDEX } from "../shared/accountIndex";
import { type Caller, onStatus, restRequest } from "../shared/restRequest";

/** The copy of a business on the server, and its version. */
export interface CloudCopy extends CopyWithKeys {
  updatedAt: string;
  /** The version that found no copy on the server: nothing from before it need be in this one. */
  since?: string;
}

export const bizPath = (bizId: string) => `/api/vault/biz/${encodeURIComponent(bizId)}`;

export async function restPutIndex(platform: Caller, entries: BusinessListEntry[]): Promise<void> {
  await restRequest(platform, INDEX, done, { method: "PUT", body: { entries }, timeout: 20_000 });
}

/** The cloud copy of a business; null when there is none. The keeper's `read` does it beside the page. */
export async function restGetBiz(platform: Caller, bizId: string, read = readSealed): Promise<CloudCopy | null> {
  const reply = await restRequest(platform, bizPath(bizId), { file: read }).catch(onStatus(404, null));
  if (!reply?.fields.ok || !reply.data) return null;
  const { iv, salt, ownerWrap, updatedAt, since } = reply.fields;
  return {
    iv: textOf(iv),
    data: reply.data,
    salt: textOf(salt),
    ownerWrap: isFields(ownerWrap) ? { iv: textOf(ownerWrap.iv), data: textOf(ownerWrap.data) } : null,
    updatedAt: textOf(updatedAt),
    since: textOf(since),
  };
}

const versioned = object({ updatedAt: maybe(text) });

/** The version of a cloud copy; null when the server names none, no value when it does not know the business. */
export const restBizVersion = (platform: Caller, bizId: string): Promise<string | null | undefined> =>
  restRequest(platform, `${bizPath(bizId)}/version`, versioned).then(
    ({ updatedAt }) => updatedAt || null,
    onStatus(404, undefined),
  );

/** Replaces the version that is named and answers the new one; "conflict" when the copy has moved on. */
export function restPutBiz(platform: Caller, bizId: string, copy: CopyWithKeys, baseUpdatedAt?: string) {
  const { data, iv, salt, ownerWrap } = copy;
  const fields = JSON.stringify({ iv, salt, ownerWrap, baseUpdatedAt });
  const body = new Blob([fields.slice(0, -1), ',"data":"', data, '"}']);
  return restRequest(platform, bizPath(bizId), versioned, {
    method: "PUT",
    body,
    timeout: 30_000,
  }).then(({ updatedAt = "" }) => updatedAt, onStatus(409, "conflict"));
}

export async function restDeleteBiz(platform: Caller, bizId: string): Promise<void> {
  await restRequest(platform, bizPath(bizId), done, { method: "DELETE", timeout: 20_000 });
}

/** Erases every backup of the account. */
export async function restDeleteCloudData(platform: Caller): Promise<void> {
  await restRequest(platform, `/api/vault/all${EDITION}`, done, { method: "DELETE", timeout: 20_000 });
}
