import { beforeEach, expect, it } from "vitest";
import { todayISO } from "@/base/dates";
import { type BizStore, createBiz } from "../createBiz";
import { createTestPlatform } from "@/test/testPlatform";

let biz: BizStore;
const get = () => biz.getState();
beforeEach(() => void (biz = createBiz(createTestPlatform())));

it("books a recurring payment once for each period", () => {
  get().addRecurring({ label: "Rent", amount: 12_000, category: "Rent", freq: "monthly", dayOfMonth: 5 });
  const { id } = get().recurring[0]!;
  get().payRecurring(id, "2026-07", "5 Jul 2026");
  get().payRecurring(id, "2026-07", "5 Jul 2026");
  expect(get().expenses).toMatchObject([{ amount: 12_000, category: "Rent", note: "Rent (5 Jul 2026)" }]);
});

it("logs an expense and its deletion, but not one that is not there", () => {
  const id = get().addExpense({ date: "2026-07-01", category: "Tea", amount: 40, note: "Guests" });
  get().deleteExpense("exp_unknown");
  get().deleteExpense(id);
  expect(get().auditLogs.map((entry) => entry.summary)).toEqual([
    `Deleted expense #${id.slice(-6)} of ₹40 (Tea)`,
    'Recorded expense of ₹40 for "Tea" (Guests)',
  ]);
});

it("keeps a task's status and its tick in step", () => {
  get().addProject({ name: "Diwali stall" });
  const project = get().projects[0]!.id;
  get().addTask(project, "Order boxes", "Ravi", { status: "in_review" });
  const task = () => get().projects[0]!.tasks[0]!;
  const change = (patch: object) => {
    get().updateTask(project, task().id, patch);
    return [task().status, task().done, task().completedAt];
  };
  expect(change({ done: false })).toEqual(["in_review", false, undefined]);
  expect(change({ done: true })).toEqual(["done", true, todayISO()]);
  expect(change({ status: "in_progress" })).toEqual(["in_progress", false, undefined]);
  expect(change({ status: "done", completedAt: "2026-07-01" })).toEqual(["done", true, "2026-07-01"]);
  get().toggleTask(project, task().id);
  expect([task().status, task().completedAt]).toEqual(["todo", undefined]);
  get().addTaskComment(project, task().id, " Done soon ");
  expect(task().comments).toMatchObject([{ authorId: "owner", authorName: "Owner", text: "Done soon" }]);
});

it("shows the latest message of a conversation, each message once", () => {
  const id = get().addChatConversation({ title: "Counter" });
  const first = get().addChatMessage({ conversationId: id, text: "Hello" });
  const next = { ...first, id: "msg_2", text: "x".repeat(70), createdAt: "2026-07-01T10:00:00.000Z" };
  get().receiveChatMessages([next, { ...first, text: "Again" }, next]);
  expect(get().chatMessages.map((message) => message.id)).toEqual([first.id, "msg_2"]);
  expect(get().chatConversations[0]).toMatchObject({
    lastMessageAt: next.createdAt,
    lastMessagePreview: "x".repeat(60),
  });
});

it("previews no half emoji, and nothing of a conversation that was cleared", () => {
  for (const id of ["a", "b"])
    get().addChatMessage({ conversationId: get().addChatConversation({ id }), text: `${id.repeat(59)}🙏` });
  get().clearChatMessages("b");
  expect(get().chatConversations.map((one) => one.lastMessagePreview)).toEqual([undefined, "a".repeat(59)]);
});

it("keeps the last 20 talks with the assistant, and 40 messages of each", () => {
  const msgs = Array.from({ length: 50 }, (_, n) => ({ role: "user", text: `${n + 1}`.padEnd(5000, ".") }));
  for (let n = 1; n <= 21; n++) get().saveAiChat({ id: `ai_${n}`, title: "t".repeat(90), updatedAt: "", msgs });
  get().saveAiChat({ id: "ai_5", title: "Again", updatedAt: "", msgs: [] });
  const { aiChats } = get();
  expect([aiChats.length, aiChats[0]!.id, aiChats[1]!.id, aiChats[19]!.id]).toEqual([20, "ai_5", "ai_21", "ai_2"]);
  expect([aiChats[1]!.title.length, aiChats[1]!.msgs.length, aiChats[1]!.msgs[0]!.text.length]).toEqual([80, 40, 4000]);
  expect(aiChats[1]!.msgs[0]!.text.startsWith("11.")).toBe(true);
});

it("keeps order links in place and remembers the orders dealt with", () => {
  const link = { id: "olk_1", token: "t", kind: "retailer", label: "Asha", createdAt: "" } as const;
  get().saveOrderLink(link);
  get().saveOrderLink({ ...link, id: "olk_2" });
  get().saveOrderLink({ ...link, label: "Asha Stores" });
  expect(get().orderLinks.map(({ id, label }) => [id, label])).toEqual([
    ["olk_2", "Asha"],
    ["olk_1", "Asha Stores"],
  ]);
  expect(get().auditLogs).toHaveLength(2);

  get().markLinkEntries(["a", "b"]);
  get().markLinkEntries(["c", "b"]);
  expect(get().linkInboxDone).toEqual(["c", "b", "a"]);
  get().markLinkEntries(Array.from({ length: 600 }, (_, n) => `${n}`));
  expect([get().linkInboxDone.length, get().linkInboxDone[499]]).toEqual([500, "499"]);
});

it("puts the new name of a class onto the cards of its pupils alone", () => {
  const [typo, other] = [1, 2].map(() => get().addSchoolClass({ name: "Clas 7" }));
  for (const classId of [typo!, other!]) {
    const sectionId = get().addSection({ classId, name: "A" });
    get().addStudent({ name: "Asha", className: "Clas 7", sectionId });
  }
  get().updateSchoolClass(typo!, { stream: "Science" });
  get().updateSchoolClass(typo!, { name: "Class 7" });
  expect(get().students.map(({ className }) => className)).toEqual(["Clas 7", "Class 7"]);
});

it("removes a class with its sections and lessons", () => {
  const [six, seven] = ["6", "7"].map((name) => get().addSchoolClass({ name }));
  const [a, b] = [six!, seven!].map((classId) => get().addSection({ classId, name: "A" }));
  const lesson = { day: 1, period: 1, subjectId: "sub_1" };
  get().upsertTimetableEntry({ ...lesson, id: "l1", classId: six!, sectionId: a! });
  get().upsertTimetableEntry({ ...lesson, id: "l2", classId: seven!, sectionId: b! });
  get().upsertTimetableEntry({ ...lesson, id: "l1", classId: six!, sectionId: a!, period: 2 });
  expect(get().timetable.map((entry) => entry.id)).toEqual(["l2", "l1"]);
  get().deleteSchoolClass(six!);
  expect([get().sections.map((each) => each.id), get().timetable.map((each) => each.id)]).toEqual([[b], ["l2"]]);
  get().deleteSection(b!);
  expect([get().schoolClasses.length, get().timetable]).toEqual([1, []]);
});
