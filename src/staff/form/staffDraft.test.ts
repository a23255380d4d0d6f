import { expect, it, vi } from "vitest";
import type { Staff } from "@/store/records/staff";
import { draftOf, fieldsOf, type FormSubject, missingIn, type StaffDraft } from "./staffDraft";

const aMember = (fields: Partial<Staff>): Staff => ({ id: "st1", name: "Titli", status: "active", ...fields });
const saved = (subject: FormSubject, typed: Partial<StaffDraft> = {}) =>
  fieldsOf({ ...draftOf(subject), ...typed }, subject);

it("keeps through an edit what the form has no input for, and never writes the login", () => {
  const kept = {
    kind: "teacher",
    gender: "female",
    dob: "1990-02-11",
    address: "4 Mill Road",
    payMethod: "cheque",
    salary: 21_000,
    subjectIds: ["maths"],
    classIds: ["c7"],
    sectionIds: ["c7a"],
    responsibilities: ["Class Teacher"],
  } satisfies Partial<Staff>;
  const teacher = aMember({
    ...kept,
    post: "Principal",
    unavailableSlots: ["1:*", "2:5, x", "10:3", "10:"],
    loginEmail: "t@school.in",
    perms: ["home"],
  });
  expect(saved(teacher, { name: " Titli Das ", phone: " 9830012345 " })).toEqual({
    ...kept,
    name: "Titli Das",
    phone: "9830012345",
    email: "",
    post: "Teacher",
    avatar: "f1",
    photo: "",
    salaryType: "monthly",
    payHandle: "",
    availableDays: [1, 2, 3, 4, 5, 6],
    unavailableSlots: ["1:*", "2:5", "10:3"],
  });
});

it.each<[string, FormSubject, Partial<StaffDraft>, Partial<Staff>]>([
  [
    "a new member",
    { kind: "helper" },
    {},
    { post: "Cashier", avatar: "m1", gender: "male", payMethod: "upi", availableDays: [] },
  ],
  ["a new teacher", { kind: "teacher" }, {}, { post: "Teacher", responsibilities: ["Subject Teacher"] }],
  ["a role left empty", { kind: "helper" }, { post: " " }, { post: "Staff" }],
  ["a salary with half a paisa", { kind: "helper" }, { salary: 15_000.555 }, { salary: 15_000.56 }],
  ["a photo", aMember({ avatar: "m3", photo: "data:a" }), {}, { avatar: "", photo: "data:a" }],
  ["a stored photo taken away", aMember({ photo: "data:a" }), { photo: "" }, { avatar: "m1", photo: "" }],
  ["a helper with a teacher's lists", aMember({ subjectIds: ["maths"] }), {}, { kind: "helper", subjectIds: [] }],
])("saves %s", (_, subject, typed, fields) => expect(saved(subject, typed)).toMatchObject(fields));

it("opens a post of the owner's own as typed text, and wants a name and a salary", () => {
  const draft = draftOf(aMember({ name: " ", post: "Sales Girl", salary: 0 }));
  expect(draft).toMatchObject({ post: "Sales Girl", isCustom: true });
  expect(missingIn(draft)).toEqual({ name: true, salary: true });
  expect(missingIn({ ...draft, name: "Titli", salary: 450 })).toEqual({ name: false, salary: false });
});

const before = (...former: [until: string, salary: number][]) => former.map(([until, salary]) => ({ until, salary }));

it.each<[string, Partial<Staff>, Partial<StaffDraft>, Staff["formerPay"]]>([
  ["a first salary", { salary: 0 }, { salary: 9000 }, undefined],
  ["a raise", { salary: 9000 }, { salary: 9500 }, before(["2026-06", 9000])],
  ["a raise to come", { salary: 9000 }, { salary: 9500, payFrom: "2026-08" }, before(["2026-07", 9000])],
  ["a wage in place of a salary", { salary: 9000 }, { salaryType: "daily" }, before(["2026-06", 9000])],
  [
    "a raise that was mistyped",
    { salary: 95_000, formerPay: before(["2026-06", 9000]) },
    { salary: 9500 },
    before(["2026-06", 9000]),
  ],
  [
    "a raise to come that was mistyped",
    { salary: 95_000, formerPay: before(["2026-07", 9000]) },
    { salary: 9500 },
    before(["2026-07", 9000]),
  ],
  [
    "a raise that is put off",
    { salary: 9500, formerPay: before(["2026-03", 8000], ["2026-06", 9000]) },
    { payFrom: "2026-08" },
    before(["2026-03", 8000], ["2026-07", 9000]),
  ],
  [
    "a raise that had begun earlier",
    { salary: 9500, formerPay: before(["2026-03", 8000], ["2026-06", 9000]) },
    { payFrom: "2026-04" },
    before(["2026-03", 8000]),
  ],
  [
    "the next raise",
    { salary: 9500, formerPay: before(["2026-05", 9000]) },
    { salary: 9900 },
    before(["2026-05", 9000], ["2026-06", 9500]),
  ],
  [
    "another name",
    { salary: 9500, formerPay: before(["2026-03", 9000]) },
    { name: "Titli Das" },
    before(["2026-03", 9000]),
  ],
])("keeps what was paid before %s", (_, fields, typed, formerPay) => {
  vi.useFakeTimers({ now: new Date("2026-07-01T10:00+05:30"), toFake: ["Date"] });
  expect(saved(aMember(fields), typed).formerPay).toEqual(formerPay);
  vi.useRealTimers();
});
