import type { TestPlatform } from "./testPlatform";

/** A disk that can be full: then no database takes anything, nor does the storage of small texts. */
export function withDisk(platform: TestPlatform) {
  const { open } = platform.databases;
  let isFull = false;
  platform.databases.open = async (...shape) => {
    const database = await open(...shape);
    return {
      ...database,
      async write(changes) {
        if (isFull) throw new DOMException("The disk is full.", "QuotaExceededError");
        return database.write(changes);
      },
    };
  };
  return {
    platform,
    fill(storage: "ok" | "full" = "full") {
      isFull = true;
      platform.test.storage = storage;
    },
    free() {
      isFull = false;
      platform.test.storage = "ok";
    },
  };
}
