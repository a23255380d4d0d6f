import { MAKER_API_BASE } from "@/base/config";
import type { Platform } from "@/platform/platform";
import type { AuditEntry, SentEntry } from "../records/activity";

/** What the activity page asks for. The log on the device looks at the first four only. */
export interface AuditQuery {
  module?: string;
  actorId?: string;
  action?: string;
  outcome?: string;
  entityType?: string;
  source?: string;
  startDate?: string;
  endDate?: string;
  limit?: number;
  cursor?: string;
}

export interface AuditPage {
  logs: AuditEntry[];
  total: number;
}

const QUERY_ORDER = [
  "module",
  "actorId",
  "action",
  "entityType",
  "outcome",
  "source",
  "startDate",
  "endDate",
  "limit",
  "cursor",
] as const satisfies (keyof AuditQuery)[];

/**
 * Asks the server's copy of a business's log; null without a server or a signed-in account. Everything that concerns
 * this server goes through here.
 */
async function askLogServer({ network, signIn }: Platform, businessId: string, query: string, body?: string) {
  const token = MAKER_API_BASE ? await signIn.idToken() : null;
  if (!token) return null;
  return network.request(`${MAKER_API_BASE}/api/audit/${encodeURIComponent(businessId)}${query}`, {
    headers: { Authorization: `Bearer ${token}`, ...(body && { "Content-Type": "application/json" }) },
    ...(body && { method: "POST", body }),
  });
}

/** Sends an entry to the server's copy of the log; false when it did not arrive. It is not tried again. */
export async function pushAuditLogToServer(platform: Platform, entry: SentEntry): Promise<boolean> {
  const body = {
    id: entry.id,
    business_id: entry.businessId,
    actor_type: entry.actorType,
    actor_id: entry.actorId,
    actor_name: entry.actorName,
    action: entry.action,
    module: entry.module,
    entity_type: entry.entityType,
    entity_id: entry.entityId,
    summary: entry.summary,
    diff_json: entry.diff && JSON.stringify(entry.diff),
    outcome: entry.outcome,
    failure_reason: entry.failureReason,
    correlation_id: entry.correlationId,
    reason: entry.reason,
    source: entry.source,
    created_at: Math.floor(Date.parse(entry.timestamp) / 1000),
  };
  try {
    const reply = await askLogServer(platform, entry.businessId, "", JSON.stringify(body));
    return reply?.ok ?? false;
  } catch {
    return false;
  }
}

/** The server's copy of the log, as it was sent; null when it can't be had. */
export async function queryAuditServer(
  platform: Platform,
  businessId: string,
  query: AuditQuery,
): Promise<SentEntry[] | null> {
  const filters = new URLSearchParams();
  for (const name of QUERY_ORDER) if (query[name]) filters.set(name, String(query[name]));
  try {
    const reply = await askLogServer(platform, businessId, `?${filters}`);
    if (!reply?.ok) return null;
    const page = (await reply.json()) as { logs?: (SentEntry | null)[] } | null;
    return Array.isArray(page?.logs) ? page.logs.filter((entry) => entry !== null) : null;
  } catch {
    return null;
  }
}
