/*
 * Fills a team's chat with messages through the store, locks the shop and unlocks it again, and
 * then times reading, opening, typing, sending and storing. Everything before the first timing is
 * preparation. The order in it matters: the messages have to be stored before the lock, since the
 * first row times reading them back.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { unlock } from "../e2e/pages/shop";
import { openBusyShop } from "./stopwatch";

/** A team whose one conversation has 10,000 messages. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, store, time, rows, goTo, pause } = await openBusyShop(tools, { bills: 200 });
  await store.evaluate(async (biz) => {
    const { staff, readChat, addChatConversation, receiveChatMessages, chatStored, lock } = biz.getState();
    await readChat();
    const conversationId = addChatConversation({ id: "general_team", title: "General Workspace" });
    // Every third message, from 0 on, is the owner's, and the rest are spread over the staff. They
    // lie ten minutes apart, so 144 make a day. The texts differ in length: message 9999 repeats
    // its second sentence three times, message 8 not at all.
    receiveChatMessages(
      Array.from({ length: 10_000 }, (_, n) => ({
        id: `msg_${n}`,
        conversationId,
        senderId: n % 3 ? staff[n % staff.length].id : "owner",
        recipientIds: staff.map(({ id }) => id),
        text: `Order ${n} has left the godown. ${"Please call the party. ".repeat(n % 4)}`,
        status: "delivered",
        createdAt: new Date(Date.UTC(2026, 0, 1) + n * 600_000).toISOString(),
      })),
    );
    await chatStored();
    lock();
  });
  await unlock(page);
  await pause();
  const tab = (name: string) => page.getByRole("tab", { name });
  const log = page.getByRole("log");
  const composer = page.getByRole("textbox", { name: /^Type a message/ });

  await time.work("opening the workspace, which reads the stored chat", async () => {
    await goTo("/projects");
    // The work ends when the store holds all 10,000 messages, whether or not they are on the
    // screen yet.
    await page.waitForFunction((biz) => biz.getState().chatMessages.length === 10_000, store);
  });
  await time.press("opening the chat (aim: under 200)", tab("Team Chat"), log.getByText("Order 9999 "));
  await time.keys("slowest key in a message (aim: under 50)", "van is back", composer);
  await time.press("sending it (aim: under 50)", () => page.keyboard.press("Enter"), log.getByText("van is back"));
  // The row includes typing and sending the short message as well as the wait for storage.
  await time.work("storing the chat after one more", async () => {
    await page.keyboard.type("ok\n");
    await store.evaluate((biz) => biz.getState().chatStored());
  });
  return rows;
}
