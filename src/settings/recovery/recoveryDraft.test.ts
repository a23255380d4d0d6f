import { expect, it } from "vitest";
import { type Business, EMPTY_BUSINESS } from "@/store/records/business";
import { activeMethod, storedRecovery, missingOf, startDraft } from "./recoveryDraft";

const QUESTION = "Security Question and secret answer";
const EMAIL = "Valid Recovery Email address";
const securityQuestion = { id: "pet", question: "First pet's name", answer: "Moti", updatedAt: "" };
const recoveryEmail = "ravi@example.com";
const profile = (fields: Partial<Business>): Business => ({ ...EMPTY_BUSINESS, ...fields });

it.each([
  ["nothing", {}, "both", null],
  ["an older question", { securityQuestion }, "question", "Configured"],
  ["an older e-mail address", { recoveryEmail }, "otp", "Configured"],
  [
    "a question beside an unused address",
    { recoveryMethod: "question", securityQuestion, recoveryEmail },
    "question",
    "Question",
  ],
  ["both without an address", { recoveryMethod: "both", securityQuestion }, "both", null],
] as const)("begins with what is stored: %s", (_, stored, method, active) => {
  expect(startDraft(profile(stored)).method).toBe(method);
  expect(activeMethod(profile(stored), true)).toBe(active);
});

it("calls nothing active that needs a code by e-mail where none can be mailed", () => {
  const actives = (["both", "otp", "question"] as const).map((recoveryMethod) =>
    activeMethod(profile({ recoveryMethod, securityQuestion, recoveryEmail }), false),
  );
  expect(actives).toEqual([null, null, "Question"]);
});

it.each([
  [{}, [QUESTION, EMAIL]],
  [{ answer: " M ", email: "ravi@example" }, [QUESTION, EMAIL]],
  [{ answer: "Mo", email: " ravi@example.com " }, []],
  [{ method: "question", answer: "Mo" }, []],
  [{ method: "question", answer: "Mo", questionId: "custom", customQuestion: " " }, [QUESTION]],
  [{ method: "otp" }, [EMAIL]],
] as const)("tells what %o still needs", (typed, missing) => {
  expect(missingOf({ ...startDraft(EMPTY_BUSINESS), ...typed })).toEqual(missing);
});

it("stores only what the method needs, without stray spaces and capitals", () => {
  const draft = { ...startDraft(EMPTY_BUSINESS), answer: " Moti ", email: " Ravi@Example.com " };
  expect(storedRecovery(draft)).toEqual({
    method: "both",
    securityQuestion: { id: "mother", question: "Mother's name", answer: "Moti" },
    recoveryEmail: "ravi@example.com",
  });
  expect(storedRecovery({ ...draft, method: "otp" })).toEqual({ method: "otp", recoveryEmail: "ravi@example.com" });
});
