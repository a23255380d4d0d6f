import { uid } from "@/base/ids";
import type { Platform } from "@/platform/platform";
import type { BizState } from "../bizState";
import type { AuditEntry, SentEntry } from "../records/activity";
import type { Slice } from "../slice";
import type { AuditPage, AuditQuery } from "./activityServer";
import { newestLines } from "./newestLines";
import { sanitizeAuditData } from "./redaction";

/** What an action tells the log. Who did it, when and on which device is found out. */
export type AuditInput = Pick<AuditEntry, "action" | "module" | "entityType" | "entityId" | "summary"> &
  Partial<Omit<AuditEntry, "timestamp" | "undoneAt" | "undoneBy">>;

export interface ActivityActions {
  /** Writes an entry into the activity log and saves. */
  addAuditLog(input: AuditInput): AuditEntry;
  /** The server's copy of the log, else the one of this device. */
  fetchServerAuditLogs(query?: AuditQuery): Promise<AuditPage>;
}

/** What the server must not read, as the vault seals and opens it; null where it has no key. */
interface Seal {
  seal(entry: AuditEntry): Promise<SentEntry | null>;
  open(entry: SentEntry): Promise<AuditEntry | null>;
}

// The lock screen needs none of it.
const logServer = () => import("./activityServer");

export const activityActions = (
  { get, set, scheduleSave, platform }: Slice,
  { seal, open }: Seal,
): ActivityActions => ({
  addAuditLog(input) {
    const { diff, undo, outcome = "success", correlationId = createCorrelationId() } = input;
    const entry: AuditEntry = {
      id: input.id ?? uid("aud"),
      businessId: input.businessId || get().activeBizId || "default",
      ...actorOf(get(), input),
      action: input.action,
      module: input.module,
      entityType: input.entityType,
      entityId: input.entityId,
      summary: input.summary,
      timestamp: new Date().toISOString(),
      source: input.source ?? detectAuditSource(platform),
      outcome,
      correlationId,
      ...(diff && { diff: sanitizeAuditData(diff) }),
      ...(input.reason && { reason: input.reason }),
      ...(input.failureReason && { failureReason: input.failureReason }),
      ...(undo && { undo }),
    };
    set((state) => ({ auditLogs: [entry, ...newestLines(state.auditLogs, 1)] }));
    scheduleSave();
    if (!get().cloudOff && platform.network.online() && !isColleagues(get(), platform))
      void seal(entry)
        .then(async (sent) => sent && (await logServer()).pushAuditLogToServer(platform, sent))
        .catch(() => undefined);
    return entry;
  },

  async fetchServerAuditLogs(query = {}) {
    const { activeBizId, cloudOff } = get();
    if (!activeBizId) return { logs: get().auditLogs, total: get().auditLogs.length };
    const asking = cloudOff
      ? null
      : logServer().then((server) => server.queryAuditServer(platform, activeBizId, query));
    const page = await asking?.catch(() => null);
    if (page) {
      const logs = readLogs(get(), page, await Promise.all(page.map(open)));
      return { logs, total: logs.length };
    }
    const asked = (["module", "actorId", "action", "outcome"] as const).filter((field) => query[field]);
    const logs = get().auditLogs.filter((entry) => asked.every((field) => entry[field] === query[field]));
    return { logs, total: logs.length };
  },
});

/** The server's entries as this device may read them. Where one does not open, its own counts. */
function readLogs({ auditLogs, staff }: BizState, sent: SentEntry[], opened: (AuditEntry | null)[]): AuditEntry[] {
  const own = new Map(auditLogs.map((entry) => [entry.id, entry]));
  // The server vouches for the login of a member; his name stands in the staff list.
  const names = new Map(staff.map(({ id, name }) => [id, name]));
  return sent.flatMap(({ id }, at) => {
    const entry = opened[at];
    return entry ? { ...entry, actorName: names.get(entry.actorId) ?? entry.actorName } : (own.get(id) ?? []);
  });
}

type Actor = Pick<AuditEntry, "actorType" | "actorId" | "actorName">;

function actorOf({ session, user, business }: BizState, input: AuditInput): Actor {
  if (!input.actorType && session?.kind === "owner")
    return {
      actorType: "owner",
      actorId: user?.uid || "owner",
      actorName: user?.name || business.owner || business.name || "Owner",
    };
  if (!input.actorType && session?.kind === "staff")
    return { actorType: "staff", actorId: session.staffId, actorName: session.name };
  return {
    actorType: input.actorType || "system",
    actorId: input.actorId || "system",
    actorName: input.actorName || "System",
  };
}

/** Whether a phone for staff is still signed in for a colleague of who works on it. The server would name that one. */
function isColleagues({ session, staff, isForStaffAlone }: BizState, { signIn }: Platform): boolean {
  const email = signIn.currentUser()?.email?.toLowerCase();
  if (session?.kind !== "staff" || !email) return false;
  const logins = staff.filter(({ loginEmail }) => loginEmail?.toLowerCase() === email);
  return logins.length > 0 && logins.every(({ id }) => id !== session.staffId) && isForStaffAlone();
}

/** An id that ties together the entries of one operation. */
function createCorrelationId(prefix = "op"): string {
  return `${prefix}_${Date.now().toString(36)}_${Math.random().toString(36).slice(2, 8)}`;
}

/** Where the program is running. */
function detectAuditSource({ phone, desktop }: Pick<Platform, "phone" | "desktop">): AuditEntry["source"] {
  return phone.isNativeAppNow() ? "mobile" : desktop.isDesktopApp ? "desktop" : "web";
}
