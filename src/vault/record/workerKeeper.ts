/*
 * Turns calls on a keeper into messages to a worker, and the worker's answers into settled
 * promises. Each call waits in a map under its own number, so answers may come back in any order.
 */
import type { Keeper } from "./keeper";

export interface Call {
  id: number;
  name: string;
  values: unknown[];
}

export interface Answer {
  id: number;
  result?: unknown;
  error?: string;
}

/** A keeper that works beside the page, so that saving a large business does not hold it up. */
export function workerKeeper(): Keeper {
  const worker = new Worker(new URL("./keeperWorker.ts", import.meta.url), { type: "module" });
  const waiting = new Map<number, { resolve(result: unknown): void; reject(error: Error): void }>();
  let calls = 0;
  let broken = false;

  const settle = ({ id, result, error }: Answer) => {
    const call = waiting.get(id);
    waiting.delete(id);
    if (error === undefined) call?.resolve(result);
    else call?.reject(new Error(error));
  };
  worker.addEventListener("message", ({ data }: MessageEvent<Answer>) => settle(data));
  worker.addEventListener("error", () => {
    // Later calls then fail at once, instead of waiting for an answer that may never come.
    broken = true;
    for (const id of waiting.keys()) settle({ id, error: "The worker stopped." });
  });

  const call =
    (name: string) =>
    (...values: unknown[]) =>
      new Promise((resolve, reject) => {
        if (broken) return reject(new Error("The worker stopped."));
        waiting.set(++calls, { resolve, reject });
        worker.postMessage({ id: calls, name, values } satisfies Call);
      });
  // Any property name gives a function that posts that name, so a new keeper method needs no
  // change here.
  return new Proxy({} as Keeper, { get: (_, name) => call(String(name)) });
}
