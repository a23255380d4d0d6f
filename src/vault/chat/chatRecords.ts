import { createQueue } from "@/base/queue";
import { createPauses } from "@/platform/inSlices";
import type { Database, Databases } from "@/platform/platform";
import type { BusinessDocument } from "@/store/records/document";
import { type CipherBytes, createCipher } from "../cipher/cipher";

/** One person's chat in one business. */
export type ChatLists = Pick<BusinessDocument, "chatConversations" | "chatMessages">;

/** Owner and staff share devices, so each has a record of his own. */
export interface ChatHolder {
  bizId: string;
  ownId: string;
}

const STORE = "chats";

const MESSAGES_IN_A_PART = 250;

// A cipher for each use: a write may end after the lock, and no cache may keep its key then.

/** A record is parts, the conversations and then the messages, each sealed alone: a long chat holds up no key press. */
async function sealParts({ chatConversations, chatMessages }: ChatLists, key: string): Promise<CipherBytes[]> {
  const [cipher, pauseWhenDue] = [createCipher(), createPauses()];
  const seal = (records: object[]) => cipher.sealStaffCopy(key, new TextEncoder().encode(JSON.stringify(records)));
  const parts = [await seal(chatConversations)];
  for (let from = 0; from < chatMessages.length; from += MESSAGES_IN_A_PART) {
    parts.push(await seal(chatMessages.slice(from, from + MESSAGES_IN_A_PART)));
    await pauseWhenDue();
  }
  return parts;
}

async function openParts(parts: CipherBytes[], key: string): Promise<ChatLists> {
  const [cipher, pauseWhenDue] = [createCipher(), createPauses()];
  const lists = [];
  for (const part of parts) {
    lists.push(JSON.parse(new TextDecoder().decode(await cipher.openStaffCopy(key, part))));
    await pauseWhenDue();
  }
  return { chatConversations: lists[0], chatMessages: lists.slice(1).flat() };
}

export type ChatRecords = ReturnType<typeof createChatRecords>;

/** The chats on this device, each encrypted under its business key. Calls follow one another and fail with the database. */
export function createChatRecords(databases: Databases, mayWrite: (bizId: string) => boolean) {
  const queued = createQueue();
  const inTurn = <T>(task: (database: Database) => Promise<T>): Promise<T> =>
    queued(async () => {
      const database = await databases.open("ravelkit-chat", 1, [{ name: STORE }]);
      return task(database).finally(() => database.close());
    });

  return {
    /** A record that the key does not open counts as empty. */
    read: ({ bizId, ownId }: ChatHolder, key: string) =>
      inTurn(async (database): Promise<ChatLists> => {
        const parts = await database.get<CipherBytes[]>(STORE, [bizId, ownId]);
        const lists = parts && (await openParts(parts, key).catch(() => null));
        return lists ?? { chatConversations: [], chatMessages: [] };
      }),

    /** Asks for the lists when its turn has come, so that one write serves many changes. */
    write: ({ bizId, ownId }: ChatHolder, key: string, lists: () => ChatLists) =>
      inTurn(async (database) => {
        const parts = await sealParts(lists(), key);
        if (!mayWrite(bizId)) throw new Error("This window cannot store the business.");
        await database.write([{ store: STORE, put: parts, key: [bizId, ownId] }]);
      }),

    /** Like `clear`, this never fails: without its key, what stays behind opens for nobody. */
    remove: (bizId: string) =>
      inTurn((database) =>
        database.write([{ store: STORE, remove: { from: [bizId, ""], to: [bizId, "\uffff"] } }]),
      ).catch(() => undefined),

    clear: () => inTurn((database) => database.write([{ store: STORE, clear: true }])).catch(() => undefined),
  };
}
