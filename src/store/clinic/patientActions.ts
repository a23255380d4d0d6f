import { todayISO } from "@/base/dates";
import { computeAuditDiff } from "../activity/redaction";
import { partyWithPhone } from "../parties/matching";
import type { New } from "../recordList";
import type { OpdToken, Patient } from "../records/clinic";
import type { Slice } from "../slice";
import { clinicList, only } from "./clinicList";
import { ageText, nextTokenNo, withContact } from "./patients";

export interface PatientActions {
  /** Registers a patient, also as a party unless one has that phone. Returns the id. */
  addPatient(patient: New<Patient>): string;
  updatePatient(id: string, patch: Partial<Patient>): boolean;
  /** Tokens, prescriptions, documents and the party stay. */
  deletePatient(id: string): boolean;
  /** Gives a token the next number of its day. Returns the id. */
  addOpdQueue(token: New<OpdToken, "tokenNo" | "status"> & { status?: string }): string;
  updateOpdQueue(id: string, patch: Partial<OpdToken>): boolean;
  deleteOpdQueue(id: string): true;
}

export function patientActions(slice: Slice): PatientActions {
  const { get, set } = slice;
  const patients = clinicList(slice, "clinicPatients");
  const queue = clinicList(slice, "clinicQueue");

  return {
    addPatient(fields) {
      const { clinicQueue, clinicPrescriptions, clinicDocuments, clinicTasks, contacts } = get();
      // Under the id of a deleted patient, the new one would come into that history.
      const histories: { patientId?: string }[][] = [clinicQueue, clinicPrescriptions, clinicDocuments, clinicTasks];
      const id = patients.newId(histories.flatMap((list) => list.map((record) => record.patientId)));
      const { name, phone = "", email = "", bloodGroup, allergies, age, gender } = fields;
      if (name.trim() && !partyWithPhone(contacts, phone)) {
        const notes = `Patient ${id}. Blood: ${bloodGroup || "N/A"}. Allergies: ${allergies || "None"}`;
        get().crmAdd("contacts", { name, phone, email, notes, tags: "Patient" });
      }
      return patients.add(
        { ...fields, id, createdAt: todayISO(), lastVisitAt: todayISO() },
        "patient_created",
        `Registered new patient "${name}" (Age: ${ageText(age)}, Gender: ${gender || "—"})`,
      );
    },

    updatePatient: (id, patch) =>
      patients.update(id, patch, (before) => {
        set((state) => withContact(state, before, patch));
        const diff = computeAuditDiff(before, only(patch, "name", "phone", "age", "allergies", "chronicConditions"));
        patients.log("patient_updated", id, `Updated patient profile for "${patch.name || before.name}"`, diff);
      }),

    deletePatient: (id) =>
      patients.remove(id, "patient_deleted", ({ name }) => `Deleted patient record "${name}" (${id})`),

    addOpdQueue(fields) {
      const { clinicQueue } = get();
      const id = queue.newId();
      const date = fields.date || todayISO();
      const tokenNo = nextTokenNo(clinicQueue, date);
      const status = fields.status || "waiting";
      queue.write(clinicQueue.concat({ ...fields, id, date, tokenNo, status, createdAt: new Date().toISOString() }));
      const department = fields.department || "General OPD";
      queue.log("queue_added", id, `Generated OPD Token #${tokenNo} for "${fields.patientName}" (${department})`);
      return id;
    },

    updateOpdQueue: (id, patch) =>
      queue.update(id, patch, (before) => {
        const summary = `OPD Token #${before.tokenNo} status changed to ${patch.status || before.status}`;
        queue.log(
          "queue_updated",
          id,
          summary,
          computeAuditDiff(before, only(patch, "status", "feePaid", "paymentMode")),
        );
      }),

    deleteOpdQueue(id) {
      queue.remove(
        id,
        "queue_deleted",
        ({ tokenNo, patientName }) => `Deleted OPD Token #${tokenNo} for "${patientName}"`,
      );
      return true;
    },
  };
}
