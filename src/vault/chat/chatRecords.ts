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
        return plain ? JSON.parse(new TextDecoder().decode(plain)) : { chatConversations: [], chatMessages: [] };
      }),

    /** Asks for the lists when its turn has come, so that one write serves many changes. */
    write: ({ bizId, ownId }: ChatHolder, key: string, lists: () => ChatLists) =>
      inTurn(async (database) => {
        const sealed = await createCipher().sealStaffCopy(key, new TextEncoder().encode(JSON.stringify(lists())));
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
