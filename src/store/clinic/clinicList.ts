import { dropById, idOf, patchById, putFirst } from "@/base/lists";
import type { BizState } from "../bizState";
import type { AuditDiff } from "../records/activity";
import { deviceSeries } from "../sales/numbering";
import type { Slice } from "../slice";
import { type ClinicPrefix, newClinicId } from "./ids";

/** Each list with the start of its ids, and what the activity log calls its records. */
const LISTS = {
  clinicPatients: ["PT", "patient"],
  clinicQueue: ["Q", "opd_queue"],
  clinicPrescriptions: ["RX", "prescription"],
  clinicBills: ["MED", "clinic_bill"],
  clinicDocuments: ["DOC", "clinic_document"],
  clinicInventory: ["INV", "healthcare_inventory"],
  clinicEquipment: ["EQ", "medical_equipment"],
  clinicTasks: ["TSK", "clinical_task"],
} satisfies Record<string, [ClinicPrefix, string]>;

/** What the clinic's actions do to one of its lists. */
export function clinicList<K extends keyof typeof LISTS>({ get, set, scheduleSave, platform }: Slice, key: K) {
  type Item = BizState[K][number];
  const [prefix, entityType] = LISTS[key];
  const all = () => get()[key] as Item[];
  const find = (id: string) => all().find((record) => record.id === id);
  const write = (list: Item[]) => {
    set({ [key]: list });
    scheduleSave();
  };
  const log = (verb: string, entityId: string, summary: string, diff?: AuditDiff) =>
    void get().addAuditLog({ action: `clinic.${verb}`, module: "clinic", entityType, entityId, summary, diff });

  return {
    find,
    write,
    log,
    newId: (alsoTaken: (string | undefined)[] = []) =>
      newClinicId(prefix, alsoTaken.concat(all().map(idOf)), deviceSeries(platform.storage, get().activeBizId)),
    /** Puts a record first, logs it and answers its id. */
    add(record: Item, verb: string, summary: string): string {
      write(putFirst(all(), record));
      log(verb, record.id, summary);
      return record.id;
    },
    /** False when there is no such record. `tell` gets it as it was. */
    update(id: string, patch: Partial<Item>, tell: (before: Item) => void): boolean {
      const before = find(id);
      if (!before) return false;
      write(patchById(all(), id, { ...patch, id }));
      tell(before);
      return true;
    },
    /** Nothing goes without an entry in the log, for which `tell` words what is gone. False when there is no such record. */
    remove(id: string, verb: string, tell: (gone: Item) => string): boolean {
      const gone = find(id);
      if (!gone) return false;
      write(dropById(all(), id));
      log(verb, id, tell(gone));
      return true;
    },
  };
}

/** The part of a change that the activity log may show. */
export const only = (patch: object, ...fields: string[]): object =>
  Object.fromEntries(Object.entries(patch).filter(([field]) => fields.includes(field)));
