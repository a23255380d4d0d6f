/** Makes a queue for each name: work of one name is done one after another, in the order in which it came. */
export function createTurns() {
  const last = new Map<string, Promise<unknown>>();

  return async function inTurn<T>(name: string, work: () => Promise<T>): Promise<T> {
    const done = Promise.resolve(last.get(name)).then(work);
    const over = done.catch(() => undefined);
    last.set(name, over);
    try {
      return await done;
    } finally {
      if (last.get(name) === over) last.delete(name);
    }
  };
}
