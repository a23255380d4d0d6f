import { inSlices } from "@/platform/inSlices";
import type { Database, Databases } from "@/platform/platform";
import type { BusinessDocument } from "@/store/records/document";
import type { Bytes } from "../cipher/base64";
import { type CipherBytes, createCipher } from "../cipher/cipher";

/** One person's chat in one business. */
export type ChatLists = Pick<BusinessDocument, "chatConversations" | "chatMessages">;

/** Owner and staff share devices, so each has a record of his own. */
export interface ChatHolder {
  bizId: string;
  ownId: string;
}

const STORE = "chats";

const MESSAGES_IN_A_LINE = 250;
const LINE_END = 10;

/** A record is lines of JSON, the conversations and then the messages, so that a long one holds up no key press. */
function* writing({ chatConversations, chatMessages }: ChatLists): Generator<void, Bytes> {
  const line = (records: object[]) => new TextEncoder().encode(`${JSON.stringify(records)}\n`);
  const lines = [line(chatConversations)];
  for (let from = 0; from < chatMessages.length; from += MESSAGES_IN_A_LINE)
    yield void lines.push(line(chatMessages.slice(from, from + MESSAGES_IN_A_LINE)));
  const bytes = new Uint8Array(lines.reduce((length, one) => length + one.length, 0));
  let at = 0;
  for (const one of lines) {
    bytes.set(one, at);
    at += one.length;
  }
  return bytes;
}

function* reading(bytes: Bytes): Generator<void, ChatLists> {
  const lines = [];
  for (let from = 0, end; (end = bytes.indexOf(LINE_END, from)) >= 0; from = end + 1)
    yield void lines.push(JSON.parse(new TextDecoder().decode(bytes.subarray(from, end))));
  return { chatConversations: lines[0], chatMessages: lines.slice(1).flat() };
}

export type ChatRecords = ReturnType<typeof createChatRecords>;

/** The chats on this device, each encrypted under its business key. Calls follow one another and fail with the database. */
export function createChatRecords(databases: Databases, mayWrite: (bizId: string) => boolean) {
  let last: Promise<unknown> = Promise.resolve();

  function inTurn<T>(task: (database: Database) => Promise<T>): Promise<T> {
    const done = last.then(async () => {
      const database = await databases.open("ravelkit-chat", 1, [{ name: STORE }]);
      return task(database).finally(() => database.close());
    });
    last = done.catch(() => undefined);
    return done;
  }

  // A cipher for each use: a write may end after the lock, and no cache may keep its key then.
  return {
    /** A record that the key does not open counts as empty. */
    read: ({ bizId, ownId }: ChatHolder, key: string) =>
      inTurn(async (database): Promise<ChatLists> => {
        const sealed = await database.get<CipherBytes>(STORE, [bizId, ownId]);
        const plain =
          sealed &&
          (await createCipher()
            .openStaffCopy(key, sealed)
            .catch(() => null));
        return plain ? inSlices(reading(plain)) : { chatConversations: [], chatMessages: [] };
      }),

    /** Asks for the lists when its turn has come, so that one write serves many changes. */
    write: ({ bizId, ownId }: ChatHolder, key: string, lists: () => ChatLists) =>
      inTurn(async (database) => {
        const sealed = await createCipher().sealStaffCopy(key, await inSlices(writing(lists())));
        if (!mayWrite(bizId)) throw new Error("This window cannot store the business.");
        await database.write([{ store: STORE, put: sealed, key: [bizId, ownId] }]);
      }),

    /** Like `clear`, this never fails: without its key, what stays behind opens for nobody. */
    remove: (bizId: string) =>
      inTurn((database) =>
        database.write([{ store: STORE, remove: { from: [bizId, ""], to: [bizId, "\uffff"] } }]),
      ).catch(() => undefined),

    clear: () => inTurn((database) => database.write([{ store: STORE, clear: true }])).catch(() => undefined),
  };
}
