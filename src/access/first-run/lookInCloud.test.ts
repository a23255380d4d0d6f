/*
 * Checks which finding wins when the cloud holds several things: live businesses come before
 * invitations, and a list that fails to load stops the search.
 */
import { expect, it } from "vitest";
import { lookInCloud } from "./lookInCloud";

const live = { id: "b1", name: "Sri Traders", updatedAt: "2026-04-01T10:00:00.000Z" };
const deleted = { ...live, id: "b2", deletedAt: "2026-04-02T10:00:00.000Z" };

// Each row gives the index, the number of invitations, whether this is the desktop app, and the
// finding expected.
it.each([
  ["a business before an invitation", [deleted, live], 1, false, { phase: "found", entries: [live] }],
  ["the invitation when all are deleted", [deleted], 1, false, { phase: "staff" }],
  ["nothing for a new account", [], 0, false, { phase: "empty" }],
  ["no way on when the list does not come", null, 1, false, { phase: "neterr" }],
  ["no restore in the desktop app", [live], 0, true, { phase: "empty" }],
])("finds %s", async (_, entries, invitations, isDesktop, finding) => {
  // A null list stands for a request that fails, while an empty one is a valid answer.
  const index = async () => entries ?? Promise.reject(new Error("Request timed out."));
  expect(await lookInCloud({ index, staffInvites: async () => invitations }, isDesktop)).toEqual(finding);
});
