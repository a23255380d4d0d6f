import type { ComponentType } from "react";
import { MemoryRouter } from "react-router";
import { beforeEach, expect, it } from "vitest";
import { page } from "vitest/browser";
import { todayISO } from "@/base/dates";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { EMPTY_STATE } from "@/store/records/document";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { DispensaryPage } from "./dispensary/DispensaryPage";
import { MedicalReportsPage } from "./documents/MedicalReportsPage";
import { EquipmentPage } from "./equipment/EquipmentPage";
import { PatientsPage } from "./patients/PatientsPage";
import { PrescriptionsPage } from "./prescriptions/PrescriptionsPage";
import { OpdQueuePage } from "./queue/OpdQueuePage";
import { RecallsPage } from "./recalls/RecallsPage";

const BOOKS = {
  clinicPatients: [{ id: "PT-26-1000", name: "Asha", allergies: "Penicillin" }],
  clinicPrescriptions: [
    {
      id: "RX-26-1000",
      patientName: "Asha",
      date: "2026-07-17",
      diagnosis: "Fever",
      medicines: [],
      followUpDate: "SOS",
    },
  ],
  clinicDocuments: [
    { id: "DOC-26-1000", type: "referral_letter", title: "Referral", patientName: "Asha", date: "2026-07-17" },
  ],
  clinicQueue: [{ id: "Q-26-1000", tokenNo: 3, patientName: "Asha", status: "waiting", date: todayISO() }],
  clinicInventory: [{ id: "INV-26-1000", name: "Zinc 20", batchNo: "Z1", qty: 50 }],
  clinicEquipment: [{ id: "EQ-26-1000", name: "Autoclave", modelSerial: "ST-23" }],
  clinicTasks: [
    { id: "TSK-26-1000", title: "Review", taskType: "patient_recall", patientName: "Asha", status: "Pending" },
  ],
};

beforeEach(() =>
  useBiz.setState({
    ...EMPTY_STATE,
    ...BOOKS,
    business: { ...EMPTY_BUSINESS, workshop: "clinic" },
    session: { kind: "owner" },
  }),
);

it.each<[keyof typeof BOOKS, Page: ComponentType, label: string, question: string, logged: string]>([
  [
    "clinicPatients",
    PatientsPage,
    "Delete patient record",
    "Remove Asha (PT-26-1000) from the patients? Allergy: Penicillin",
    'Deleted patient record "Asha" (PT-26-1000)',
  ],
  [
    "clinicPrescriptions",
    PrescriptionsPage,
    "Delete prescription",
    "Remove the prescription of Asha (17 Jul 2026)? What was dispensed for it stays out of stock. A follow-up scheduled with it stays under Tasks & Recalls.",
    'Deleted prescription of 2026-07-17 for "Asha" (Diagnosis: Fever)',
  ],
  [
    "clinicDocuments",
    MedicalReportsPage,
    "Delete document",
    "Remove Referral of Asha (17 Jul 2026)?",
    "Deleted medical document Referral for patient Asha",
  ],
  ["clinicQueue", OpdQueuePage, "Cancel / Remove Token", "Remove token #3 of Asha?", 'Deleted OPD Token #3 for "Asha"'],
  [
    "clinicInventory",
    DispensaryPage,
    "Delete medicine record",
    "Remove Zinc 20 (Z1) from dispensary?",
    "Deleted healthcare inventory item Zinc 20",
  ],
  [
    "clinicEquipment",
    EquipmentPage,
    "Delete asset",
    "Remove asset Autoclave (ST-23)?",
    "Deleted medical equipment record Autoclave",
  ],
  ["clinicTasks", RecallsPage, "Delete recall", "Remove recall for Asha?", "Deleted clinical task Review"],
])(
  "a record of %s goes only after a question, and the log tells of it",
  async (list, Page, label, question, logged) => {
    draw(
      <MemoryRouter>
        <Page />
      </MemoryRouter>,
    );
    if (list === "clinicPrescriptions") await page.getByRole("tab", { name: "Rx History" }).click();
    await page.getByRole("button", { name: label }).click();
    expect(useBiz.getState()[list]).toEqual(BOOKS[list]);
    await page.getByRole("alertdialog", { name: question }).getByRole("button", { name: "Remove" }).click();
    const { [list]: left, auditLogs } = useBiz.getState();
    expect([left, auditLogs.map(({ summary }) => summary)]).toEqual([[], [logged]]);
  },
);
