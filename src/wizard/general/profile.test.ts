import { expect, it } from "vitest";
import { newDoctor } from "../shared/doctors";
import { newDepartment, openPractice, savePractice } from "./clinic/practice";
import { countryProfile } from "./countries";
import { buildProfile } from "./profile";
import { newState, type Patch } from "./state";

const profileOf = (entries: Patch) => buildProfile({ ...newState(), ...entries });

it.each([
  [" ae ", "AE"],
  [" united arab emirates ", "AE"],
  ["Germany", "IN"],
  ["constructor", "IN"],
])("finds for %o the country %s", (text, code) => expect(countryProfile(text).code).toBe(code));

it("makes a whole profile, without the optional parts that are empty", () => {
  const entries = { country: "Nepal", currency: "", phone: " +98-510 12345 ", city: " Pokhara ", isMultiBranch: true };
  const place = { addrLine: "Nepal", city: "Pokhara", state: "", pin: "", landmark: "" };
  expect(profileOf({ ...entries, legalName: " " })).toStrictEqual({
    app: "hatu",
    name: "My Business",
    owner: "Owner",
    type: "Retailer / Shop / Mart",
    sells: "products",
    mode: "both",
    dialCode: "+977",
    phone: "9851012345",
    email: "",
    address: "Pokhara, Nepal",
    city: "Pokhara",
    country: "Nepal",
    currency: "NPR",
    workshop: "retail",
    staffMode: "team",
    gstStatus: "registered",
    gstin: "",
    upiId: "",
    upiName: "My Business",
    qrImage: "",
    branches: [{ id: "br_main", name: "Main Location", ...place, phone: "+98-510 12345" }],
  });
});

it.each([
  ["India", "unsure", "T1"],
  ["India", "composition", "T1"],
  ["Singapore", "unregistered", ""],
  ["Oman", "unregistered", "T1"],
] as const)("keeps in %s when %s the tax number %o: the one that was in view", (country, gstStatus, gstin) => {
  expect(profileOf({ country, gstStatus, taxId: " T1 " }).gstin).toBe(gstin);
});

it("makes up no degrees, registration number or hours, and lets them be emptied again", () => {
  const start = { ...newState({ name: "Meera Rao" }), operatingScale: "clinic", clinicFacilityType: "hospital" };
  const practice = openPractice(start);
  const [first] = practice.doctors;
  const second = newDoctor(practice.doctors);
  expect([first, second]).toMatchObject([
    { name: "Dr. Meera Rao", degrees: "", regNumber: "" },
    { degrees: "", regNumber: "", roomNumber: "Chamber 2" },
  ]);

  const given = { ...first!, degrees: "BDS", regNumber: "K-7", consultationFee: 350.5 };
  const saved = { ...start, ...savePractice(start, { ...practice, doctors: [given] }) };
  expect(buildProfile(saved).clinic).toMatchObject({ degrees: "BDS", regNumber: "K-7" });

  const emptied = { ...given, name: "", degrees: "", regNumber: "", timings: "", consultationFee: undefined };
  const departments = [newDepartment(practice.departments, " ", "dental", undefined)];
  const profile = buildProfile({ ...saved, ...savePractice(saved, { ...practice, departments, doctors: [emptied] }) });
  expect(profile).toMatchObject({ type: "Hospital", workshop: "clinic", sells: "services" });
  expect(profile.clinic).toMatchObject({
    practiceStructure: "multi_different_specialty",
    doctorName: "Dr. Meera Rao",
    degrees: "",
    regNumber: "",
    clinicTiming: "",
    defaultConsultationFee: 350.5,
    doctors: [{ consultationFee: 0 }],
    departmentsConfig: [{ name: "Department 2", defaultFee: 500, roomNumbers: ["Room 2"] }],
    capabilities: { inpatientBeds: true },
    rxHeader: "My Business - Outpatient Department",
  });
});

it.each([
  ["solo_gp", [], "general_practice"],
  ["solo_specialist", ["dental"], "dental"],
  ["multi_same_specialty", ["dental", "dental"], "dental"],
  ["solo_specialist", ["general_surgery"], "General & Minor Surgery"],
  ["multi_department", ["dental"], "multi_speciality"],
])(
  "a practice of the structure %s that adds %j is of the specialty %s",
  (clinicPracticeStructure, added, specialty) => {
    const start = { ...newState({ name: "Meera Rao" }), operatingScale: "clinic", clinicPracticeStructure };
    const practice = openPractice(start);
    const departments = practice.departments.concat(added.map((each) => newDepartment([], "", each, 500)));
    const { clinic } = buildProfile({ ...start, ...savePractice(start, { ...practice, departments }) });
    expect(clinic).toMatchObject({ primarySpecialty: specialty, clinicType: specialty });
  },
);

it.each([
  ["Dr. Meera Rao", "Dr. Meera Rao"],
  ["dr Meera", "dr Meera"],
  ["Drishti Rao", "Dr. Drishti Rao"],
])("gives the owner %s the title once", (name, doctor) => {
  expect(openPractice(newState({ name })).doctors[0]!.name).toBe(doctor);
});

it.each([
  ["salon", "both"],
  ["custom", "both"],
  ["school", "services"],
  ["retail", "products"],
])("sets up a %s as selling %s", (operatingScale, sells) => {
  expect(buildProfile({ ...newState(), operatingScale }).sells).toBe(sells);
});
