import type { KeyValues } from "./platform";

/** The browser's storage. Even looking at it can fail, when the user has forbidden it. */
export function browserStorage(open: () => Storage): KeyValues {
  const attempt = <T>(action: (storage: Storage) => T, otherwise: T): T => {
    try {
      return action(open());
    } catch {
      return otherwise;
    }
  };

  return {
    get: (key) => attempt((storage) => storage.getItem(key), null),
    set(key, value) {
      try {
        open().setItem(key, value);
        return "ok";
      } catch (error) {
        return error instanceof DOMException && /quota/i.test(error.name) ? "full" : "refused";
      }
    },
    remove: (key) => attempt((storage) => storage.removeItem(key), undefined),
    keys: () => attempt((storage) => Array.from({ length: storage.length }, (_, index) => storage.key(index)!), []),
  };
}
