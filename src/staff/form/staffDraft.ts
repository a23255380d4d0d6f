import { addMonths, monthISO } from "@/base/dates";
import { numberOf, type Typed } from "@/base/figures";
import { round2 } from "@/base/money";
import type { Staff } from "@/store/records/staff";
import { blockedSlotsIn, MONDAY_TO_SATURDAY } from "@/store/school/week";
import { paidIn } from "@/store/staff/payroll";
import { POSTS } from "../shared/posts";

type StaffKind = NonNullable<Staff["kind"]>;

/** What the staff form has inputs for, and the avatar that a photo takes the place of. */
export interface StaffDraft {
  name: string;
  phone: string;
  email: string;
  post: string;
  /** The post is typed, not picked. */
  isCustom: boolean;
  avatar: string;
  photo: string;
  salaryType: "monthly" | "daily";
  salary: Typed;
  /** The month from which another pay holds; empty until it is chosen. */
  payFrom: string;
  payMethod: string;
  payHandle: string;
}

/** What the form is opened on: a member, or nothing but the kind of a new one. */
export type FormSubject = Staff | { kind: StaffKind };

export const isListedPost = (post: string) => POSTS.some(({ name }) => name === post);

/** The entries with which the form opens. */
export function draftOf(subject: FormSubject): StaffDraft {
  const member: Partial<Staff> = subject;
  const post = member.id ? (member.post ?? "") : "Cashier";
  return {
    name: member.name ?? "",
    phone: member.phone ?? "",
    email: member.email ?? "",
    post,
    isCustom: !isListedPost(post),
    avatar: member.avatar || (member.gender === "female" ? "f1" : "m1"),
    photo: member.photo ?? "",
    salaryType: member.salaryType ?? "monthly",
    salary: member.salary,
    payFrom: "",
    payMethod: member.payMethod ?? "upi",
    payHandle: member.payHandle ?? "",
  };
}

const salaryOf = ({ salary }: StaffDraft) => round2(numberOf(salary));

/**
 * The month from which the pay in the form holds. A changed one holds from this month, or with a raise that is still to
 * come, unless another month is chosen. Empty while there was no other pay.
 */
export function payFromOf(draft: StaffDraft, subject: FormSubject): string {
  const { formerPay }: Partial<Staff> = subject;
  const last = formerPay?.at(-1);
  const known = last ? addMonths(last.until, 1) : "";
  return draft.payFrom || (isOtherPay(draft, subject) && known < monthISO() ? monthISO() : known);
}

function isOtherPay(draft: StaffDraft, { salary, salaryType = "monthly" }: Partial<Staff>): boolean {
  return Boolean(salary) && (salaryOf(draft) !== salary || draft.salaryType !== salaryType);
}

function formerPayOf(draft: StaffDraft, subject: FormSubject): Staff["formerPay"] {
  const from = payFromOf(draft, subject);
  if (!from || !("id" in subject)) return undefined;
  const { formerPay = [] } = subject;
  const until = addMonths(from, -1);
  // The same pay from a later month is a raise put off: until then, what was paid before it goes on.
  const last = isOtherPay(draft, subject) ? until : (formerPay.at(-1)?.until ?? until);
  const before = last < until ? last : until;
  const { salary, salaryType } = paidIn(subject, before);
  return [...formerPay.filter((former) => former.until < before), { until, salary, salaryType }];
}

/** What keeps the form from being saved. */
export const missingIn = (draft: StaffDraft) => ({ name: !draft.name.trim(), salary: salaryOf(draft) <= 0 });

/** The fields to write. What has no input is written back as it was; the login is never among them. */
export function fieldsOf(draft: StaffDraft, subject: FormSubject) {
  const member: Partial<Staff> = subject;
  const kind = member.kind ?? "helper";
  return {
    name: draft.name.trim(),
    phone: draft.phone.trim(),
    email: draft.email.trim(),
    post: kind === "teacher" ? "Teacher" : draft.post.trim() || "Staff",
    gender: member.gender || "male",
    avatar: draft.photo ? "" : draft.avatar,
    photo: draft.photo,
    salaryType: draft.salaryType,
    salary: salaryOf(draft),
    formerPay: formerPayOf(draft, subject),
    payMethod: draft.payMethod,
    payHandle: draft.payHandle.trim(),
    kind,
    dob: member.dob ?? "",
    address: member.address?.trim() ?? "",
    ...(kind === "teacher" ? teachingOf(member) : noTeaching()),
  } satisfies Partial<Staff>;
}

function teachingOf({ subjectIds = [], classIds = [], sectionIds = [], ...teacher }: Partial<Staff>) {
  return {
    subjectIds,
    classIds,
    sectionIds,
    responsibilities: teacher.responsibilities?.length ? teacher.responsibilities : ["Subject Teacher"],
    availableDays: teacher.availableDays?.length ? teacher.availableDays : MONDAY_TO_SATURDAY,
    unavailableSlots: blockedSlotsIn((teacher.unavailableSlots ?? []).join()),
  };
}

const noTeaching = () => ({
  subjectIds: [],
  classIds: [],
  sectionIds: [],
  responsibilities: [],
  availableDays: [],
  unavailableSlots: [],
});
