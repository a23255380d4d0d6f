/**
 * The window that has a lock, as the browser calls it; undefined when none has. The browser knows that also while the
 * window that has lost it is halted, and a worker can ask, too.
 */
export async function lockHolder(name: string): Promise<string | undefined> {
  const { held } = await navigator.locks.query();
  return held?.find((lock) => lock.name === name)?.clientId;
}
