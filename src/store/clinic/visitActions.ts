import { clockTime, todayISO, todayUTC } from "@/base/dates";
import { changeById, changeWhere, putFirst } from "@/base/lists";
import type { New } from "../recordList";
import type { ClinicalTask, ClinicBill, ClinicDocument, Prescription } from "../records/clinic";
import type { Slice } from "../slice";
import { clinicList } from "./clinicList";

/** Without a date, it is today's. */
type Dated<T extends { date: string }> = New<T, "date"> & { date?: string };

/** What a visit leaves behind. Whatever adds a record returns its id. */
export interface VisitActions {
  /** Keeps a prescription, and notes the patient's last visit. */
  savePrescription(rx: Dated<Prescription>): string;
  deletePrescription(id: string): true;
  /** Keeps a bill; what was paid on it is a sale. */
  saveClinicBill(bill: Dated<ClinicBill>): string;
  /** The sale stays. */
  deleteClinicBill(id: string): true;
  /** Adds a document, or replaces the one of its id. */
  saveClinicDocument(document: Dated<ClinicDocument> & { id?: string }): string;
  deleteClinicDocument(id: string): boolean;
  addClinicalTask(task: New<ClinicalTask>): string;
  updateClinicalTask(id: string, patch: Partial<ClinicalTask>): boolean;
  deleteClinicalTask(id: string): boolean;
}

export function visitActions(slice: Slice): VisitActions {
  const { get, set } = slice;
  const prescriptions = clinicList(slice, "clinicPrescriptions");
  const bills = clinicList(slice, "clinicBills");
  const documents = clinicList(slice, "clinicDocuments");
  const tasks = clinicList(slice, "clinicTasks");

  return {
    savePrescription(rx) {
      const id = prescriptions.newId();
      const date = rx.date || todayISO();
      set(({ clinicPrescriptions, clinicPatients }) => ({
        clinicPrescriptions: putFirst(clinicPrescriptions, { ...rx, id, date, createdAt: new Date().toISOString() }),
        clinicPatients: changeWhere(
          clinicPatients,
          (patient) => patient.id === rx.patientId && patient.lastVisitAt !== date,
          (patient) => ({ ...patient, lastVisitAt: date }),
        ),
      }));
      const summary = `Prescribed ${rx.medicines.length} medicines for "${rx.patientName}" (Diagnosis: ${rx.diagnosis || "General"})`;
      prescriptions.log("prescription_created", id, summary);
      return id;
    },

    deletePrescription(id) {
      prescriptions.remove(
        id,
        "prescription_deleted",
        ({ patientName, date, diagnosis }) =>
          `Deleted prescription of ${date} for "${patientName}" (Diagnosis: ${diagnosis || "General"})`,
      );
      return true;
    },

    saveClinicBill(bill) {
      const id = bills.newId();
      const date = bill.date || todayISO();
      const { patientName, total, paidAmount } = bill;
      if (paidAmount > 0)
        get().addSale({
          customer: patientName,
          lines: bill.items.map(({ name, qty, fee }) => ({ name, qty, price: fee, cost: 0 })),
          amount: paidAmount,
          cost: 0,
          mode: bill.paymentMode === "Cash" ? "cash" : "upi",
          date,
          time: clockTime(),
          note: `Medical bill ${id}`,
        });
      return bills.add(
        { ...bill, id, date, createdAt: new Date().toISOString() },
        "bill_created",
        `Generated medical bill ${id} of ${total} for "${patientName}" (Paid: ${paidAmount})`,
      );
    },

    deleteClinicBill(id) {
      bills.remove(
        id,
        "bill_deleted",
        ({ total, patientName }) => `Deleted medical bill ${id} of ${total} for "${patientName}"`,
      );
      return true;
    },

    saveClinicDocument(fields) {
      const id = fields.id || documents.newId();
      const before = documents.find(id);
      const saved = { ...fields, id, date: fields.date || todayUTC(), createdAt: before?.createdAt ?? todayUTC() };
      const { clinicDocuments } = get();
      documents.write(before ? changeById(clinicDocuments, id, () => saved) : putFirst(clinicDocuments, saved));
      const summary = `Medical document ${saved.title} (${saved.type}) for patient ${saved.patientName}`;
      documents.log(fields.id ? "document_updated" : "document_created", id, summary);
      return id;
    },

    deleteClinicDocument: (id) =>
      documents.remove(
        id,
        "document_deleted",
        ({ title, patientName }) => `Deleted medical document ${title} for patient ${patientName}`,
      ),

    addClinicalTask: (task) =>
      tasks.add(
        { ...task, id: tasks.newId(), createdAt: todayUTC() },
        "task_created",
        `Created clinical task: ${task.title} (Priority: ${task.priority})`,
      ),

    updateClinicalTask: (id, patch) =>
      tasks.update(id, patch, ({ title }) => tasks.log("task_updated", id, `Updated clinical task ${title}`)),

    deleteClinicalTask: (id) => tasks.remove(id, "task_deleted", ({ title }) => `Deleted clinical task ${title}`),
  };
}
