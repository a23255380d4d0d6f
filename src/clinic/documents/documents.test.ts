import { expect, test } from "vitest";
import { documentFields, EMPTY_DOCUMENT, ofType } from "./documentDraft";
import { findDocuments } from "./findDocuments";

test.each([
  ["medical_certificate", 3, { certificateDaysRest: 3 }],
  ["medical_certificate", undefined, {}],
  ["medical_certificate", 0, {}],
  ["referral_letter", 3, { referralToDoctorOrHospital: "City Hospital", referralReason: "" }],
  ["lab_requisition", 3, {}],
])("a %s with %s days typed keeps %o", (type, daysOfRest, own) => {
  const draft = { ...EMPTY_DOCUMENT, type, daysOfRest, title: " Note ", diagnosis: " ", referredTo: " City Hospital " };
  expect(documentFields(draft)).toEqual({ type, title: "Note", content: "", ...own });
});

test.each([
  ["medical_cert", undefined, ["1"]],
  ["medical certificate", undefined, []],
  [" ASHA ", undefined, ["1", "2"]],
  ["asha", "referral_letter", ["2"]],
  ["angina", undefined, ["2"]],
  ["fitness", undefined, ["1"]],
])("the archive finds for '%s' of the kind %s %o", (text, type, ids) => {
  const all = [
    { id: "1", date: "", patientName: "Asha", ...ofType("medical_certificate") },
    { id: "2", date: "", patientName: "Asha", diagnosis: "Angina", ...ofType("referral_letter") },
  ];
  expect(findDocuments(all, text, type).map(({ id }) => id)).toEqual(ids);
});
