/*
 * Runs the whole store on a test platform and checks that the chat lists in memory and their
 * encrypted record stay alike through locks, reloads, refused databases and a full disk. Tests
 * start from `withChat`, which leaves one message of the owner on the disk. They then change the
 * store by its actions, or empty its lists with `setState` as a load does, and compare what `read`
 * brings back. Where the raw records matter, the tests look into the database directly.
 */
import { expect, it, vi } from "vitest";
import { createBiz } from "@/store/createBiz";
import { EMPTY_STATE } from "@/store/records/document";
import { QUICK_ROUNDS } from "@/test/startDevice";
import { createTestPlatform } from "@/test/testPlatform";
import { withDisk } from "@/test/withDisk";

const PIN = "482913";

/** An owner who has written one message. */
async function withChat() {
  const disk = withDisk(createTestPlatform());
  const biz = createBiz(disk.platform, { rounds: QUICK_ROUNDS });
  const get = biz.getState;
  await get().checkVault();
  const bizId = await get().setupPin(PIN, { name: "Sri Traders" });
  const say = (text: string) =>
    get().addChatMessage({ conversationId: get().addChatConversation({ id: "general_team" }), text });
  // Gives `false` when the chat cannot be read, and otherwise the texts, so an empty chat (`[]`)
  // and a failed read stay distinct.
  const read = async () => (await get().readChat()) && get().chatMessages.map(({ text }) => text);
  // The record has to be read before the first message: only then does a change of the lists start
  // a write by itself.
  await read();
  say("Shutter at nine");
  await get().chatStored();
  const database = await disk.platform.databases.open("ravelkit-chat", 1, []);
  return { disk, biz, get, bizId, say, read, database };
}

it("owner and staff of one device each find their own chat, also what was written just before the lock", async () => {
  const { biz, get, bizId, say, read, database } = await withChat();
  biz.setState({ staff: [{ id: "st1", name: "Ravi", status: "active" }] });
  await get().setStaffLogin("st1", "ravi@sri.in", "224466", ["projects"]);
  // Nothing is awaited between this message and the lock. The write has to take the lists and the
  // key at once, because the lock takes the key away, as the null below shows.
  say("Last word");
  get().lock();
  expect([get().chatSecret(bizId), await read()]).toEqual([null, false]);

  await get().staffAuth("ravi@sri.in", "224466");
  await get().enterAsStaff(bizId, "st1");
  expect(await read()).toEqual([]);
  say("Mine");
  get().lock();
  await get().unlock(PIN);
  expect(await read()).toEqual(["Shutter at nine", "Last word"]);

  const records = await database.getAll<{ bytes: Uint8Array }[]>("chats");
  // A record is stored in parts, so they are joined before the search; a text that runs across two
  // parts would otherwise be missed.
  const stored = records.map((parts) => Buffer.concat(parts.map(({ bytes }) => bytes)));
  expect(stored.map((bytes) => bytes.includes("general_team"))).toEqual([false, false]);
});

it("the lists that a load empties are not written, but a cleared chat is", async () => {
  const { biz, get, say, read } = await withChat();
  // Empties the conversations without an action, as a load does. The store then lets go of the
  // open chat, so the empty lists are not written over the record.
  biz.setState(EMPTY_STATE);
  say("Before the record is read");
  expect(await read()).toEqual(["Shutter at nine", "Before the record is read"]);
  // Clearing leaves the conversation in place and only empties its messages, which counts as a
  // change to be written. That write already holds its lists when the next line empties the store.
  get().clearChatMessages("general_team");
  biz.setState(EMPTY_STATE);
  expect(await read()).toEqual([]);
});

it("a long chat comes back whole", async () => {
  const { biz, get, say, read } = await withChat();
  // No turn is given up in this loop, so a write that has not begun just gets newer lists. With
  // the message from `withChat`, 501 must come back.
  for (let n = 1; n <= 500; n++) say(`बोरी ${n}\nलोड`);
  const { chatConversations, chatMessages } = get();
  biz.setState(EMPTY_STATE);
  await read();
  expect([get().chatConversations, get().chatMessages]).toEqual([chatConversations, chatMessages]);
});

it("a record that cannot be read now is not replaced, and a write that failed is made up for", async () => {
  const { disk, biz, get, say, read } = await withChat();
  biz.setState(EMPTY_STATE);
  // The read fails first, so "Meanwhile" stays in memory only. With the disk full, the read
  // succeeds and merges both messages, but the write fails. Once there is room, `chatStored`
  // starts that write anew.
  disk.platform.test.databasesRefused = true;
  say("Meanwhile");
  expect(await get().chatStored()).toBe(false);
  disk.platform.test.databasesRefused = false;
  disk.fill();
  expect(await get().chatStored()).toBe(false);
  disk.free();
  expect(await get().chatStored()).toBe(true);
  biz.setState(EMPTY_STATE);
  expect(await read()).toEqual(["Shutter at nine", "Meanwhile"]);
});

it("a record under another key counts as empty; records go with their business, and with the device's data", async () => {
  const { get, bizId, say, read, database } = await withChat();
  const other = await get().createBusiness({ name: "Sri Stores" });
  const record = await database.get("chats", [bizId, "owner"]);
  // Puts the first business's record in the place of the other's, where the other's key cannot
  // open it. The chat then reads as empty, not as a failure.
  await database.write([{ store: "chats", put: record, key: [other, "owner"] }]);
  expect(await read()).toEqual([]);

  get().deleteBusiness(bizId);
  await vi.waitFor(async () => expect(await database.keys("chats")).toEqual([[other, "owner"]]));
  // Starts a write right before the reset, which must not leave a record behind.
  say("Too late");
  get().factoryReset();
  await vi.waitFor(async () => expect(await database.keys("chats")).toEqual([]));
});

it("chatting sets no save of the whole business going", async () => {
  const { get, say } = await withChat();
  await get().flushSave();
  // Only timers set from here on are counted, and the count has to be taken before the real ones
  // return.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const message = say("Van is back");
  get().updateMessageDeliveryStatus(message.id, "sent");
  get().receiveChatMessages([{ ...message, id: "other" }]);
  get().clearChatMessages(get().addChatConversation({ title: "Counter" }));
  const waiting = vi.getTimerCount();
  vi.useRealTimers();
  expect(waiting).toBe(0);
});
