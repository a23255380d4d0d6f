import type { AuditEntry, SentEntry } from "@/store/records/activity";
import type { Fields } from "../journal/journalOps";
import type { Safe } from "../safe";
import { isOthers } from "./ownerOnly";

/** What the owner's sign-in, which stays in the browser, must not give away to whoever finds the PC locked. */
const TEXTS = ["summary", "diff", "reason", "failureReason"] as const;

const isSealed = (text: unknown) => typeof text === "string" && /^[\w+/]{16}\.[\w+/]{22,}=*$/.test(text);

export type SentActivity = ReturnType<typeof sentActivity>;

/** Seals the texts of the owner's own entries, each in its field, for the server's copy of the activity log. */
export function sentActivity(safe: Pick<Safe, "keys" | "boxing">) {
  const ownersKey = ({ businessId }: SentEntry) => safe.keys?.ownerOnly.get(businessId);

  return {
    /** The entry as it may leave this device; null while its business has no key to seal it with. */
    async seal(entry: AuditEntry): Promise<SentEntry | null> {
      if (safe.keys?.kind !== "owner") return entry;
      const key = ownersKey(entry);
      if (!key) return null;
      const sealed = TEXTS.filter((field) => entry[field] !== undefined).map(async (field) => {
        const { _o } = await safe.boxing.boxRecord("auditLogs", { id: entry.id, [field]: entry[field] }, key);
        return [field, _o];
      });
      return { ...entry, ...Object.fromEntries(await Promise.all(sealed)) };
    },

    /**
     * An entry as it came back; null when this device cannot open it. Only his key vouches that the owner wrote it: a
     * sign-in alone can be used by anybody at his PC.
     */
    async open(entry: SentEntry): Promise<AuditEntry | null> {
      const texts = TEXTS.filter((field) => field === "summary" || entry[field] !== undefined);
      if (isOthers(entry) && !texts.some((field) => isSealed(entry[field]))) return entry as AuditEntry;
      const key = ownersKey(entry);
      if (!key) return null;
      const boxes = texts.map((field) => ({ id: entry.id, _o: entry[field] }));
      const { document } = await safe.boxing.unboxDocument({ auditLogs: boxes }, key);
      const { _o, ...opened }: Fields = Object.assign({}, ...(document.auditLogs as Fields[]));
      return texts.every((field) => field in opened) ? ({ ...entry, ...opened } as AuditEntry) : null;
    },
  };
}
