import { uid } from "@/base/ids";
import { dropById, patchById } from "@/base/lists";
import { computeAuditDiff } from "../activity/redaction";
import type { BizState } from "../bizState";
import type { New } from "../recordList";
import type { Contact, Feedback, Lead } from "../records/parties";
import type { Slice } from "../slice";
import { partyIds, withoutCopy } from "./merge";
import { partyWithPhone } from "./matching";
import { withParties } from "./owners";

interface CrmRecords {
  contacts: Contact;
  leads: Lead;
  feedbacks: Feedback;
}
type CrmList = keyof CrmRecords;

export interface CrmActions {
  /** Adds a party, a lead or a feedback, under its own id when it brings one. Returns the id. */
  crmAdd<K extends CrmList>(list: K, record: New<CrmRecords[K]> & { id?: string }): string;
  crmUpdate<K extends CrmList>(list: K, id: string, patch: Partial<CrmRecords[K]>): void;
  crmDelete(list: CrmList, id: string): void;
  /** Joins two parties that are the same: bills and orders of the dropped one go to the kept one. */
  mergeContacts(keptId: string, droppedId: string): void;
}

type AnyRecord = { id: string; name?: string; title?: string };

export const crmActions = ({ get, set, scheduleSave }: Slice): CrmActions => {
  const change = (list: CrmList, next: (records: AnyRecord[]) => AnyRecord[]) =>
    set((state) => {
      const records = next(state[list]);
      return list === "contacts"
        ? withParties(state, records as Contact[])
        : ({ [list]: records } as Partial<BizState>);
    });
  const find = (list: CrmList, id: string) => (get()[list] as AnyRecord[]).find((record) => record.id === id);
  const log = (list: CrmList, verb: "create" | "update" | "delete" | "merge", entityId: string, summary: string) => ({
    action: `crm.${list}_${verb}`,
    module: "crm" as const,
    entityType: list,
    entityId,
    summary,
  });

  return {
    crmAdd(list, fields) {
      const record: AnyRecord = { ...fields, id: fields.id ?? "" };
      if (list === "contacts") {
        const party = record as Contact;
        // A number stays with the party that has it.
        if (partyWithPhone(get().contacts, party.phone)) party.phone = "";
        party.id ||= partyIds(get())(party);
      } else record.id ||= uid(list.slice(0, 3));
      change(list, (records) => [record, ...records]);
      get().addAuditLog(log(list, "create", record.id, `Created ${list} record for "${nameOf(record)}"`));
      scheduleSave();
      return record.id;
    },

    crmUpdate(list, id, patch) {
      const before = find(list, id);
      change(list, (records) => patchById(records, id, patch));
      get().addAuditLog({
        ...log(list, "update", id, `Updated ${list} record #${id.slice(-6)}`),
        diff: before && computeAuditDiff(before, patch),
      });
      scheduleSave();
    },

    crmDelete(list, id) {
      const gone = find(list, id) ?? { id };
      change(list, (records) => dropById(records, id));
      get().addAuditLog(log(list, "delete", id, `Deleted ${list} record "${nameOf(gone)}"`));
      scheduleSave();
    },

    mergeContacts(keptId, droppedId) {
      const { contacts } = get();
      const kept = contacts.find((party) => party.id === keptId);
      const dropped = contacts.find((party) => party.id === droppedId);
      if (!kept || !dropped || kept === dropped) return;
      set((state) => withoutCopy(state, kept, dropped));
      get().addAuditLog(
        log("contacts", "merge", keptId, `Merged duplicate party "${dropped.name}" into "${kept.name}"`),
      );
      scheduleSave();
    },
  };
};

const nameOf = (record: AnyRecord) => record.name || record.title || record.id;
