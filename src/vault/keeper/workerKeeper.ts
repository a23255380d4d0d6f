import type { Platform } from "@/platform/platform";
import { vaultHolder } from "../lock/windowLock";
import type { Keeper } from "./keeper";
import { type Answer, type Call, handedOver } from "./messages";
import { type Calls, keeperBehind, pageKeeper } from "./pageKeeper";

interface Waiting extends Call {
  resolve(result: unknown): void;
  reject(error: Error): void;
}

/**
 * A keeper that works beside the page, so that saving a large business does not hold it up. Where a worker does not
 * start, the keeper works within the page.
 */
export function workerKeeper({ databases, page }: Pick<Platform, "databases" | "page">): Keeper {
  const waiting = new Map<number, Waiting>();
  let calls = 0;
  let hasStarted = false;
  let within: Calls | null = null;

  const send = (call: Waiting) => {
    const { id, name, values } = call;
    if (within) return void within[name](...values).then(call.resolve, call.reject);
    waiting.set(id, call);
    worker?.postMessage({ id, name, values } satisfies Call, handedOver(values[0]));
  };

  const workWithin = () => {
    within = pageKeeper(databases, undefined, vaultHolder) as unknown as Calls;
    for (const call of waiting.values()) send(call);
    waiting.clear();
  };

  const worker = startWorker();
  if (!worker) workWithin();
  worker?.addEventListener("message", ({ data: { id, result, error } }: MessageEvent<Answer>) => {
    hasStarted = true;
    const call = waiting.get(id);
    waiting.delete(id);
    if (error === undefined) call?.resolve(result);
    else call?.reject(new Error(error));
  });
  // The worker answers its own failures; this one is that it could not be loaded.
  worker?.addEventListener("error", () => {
    if (!hasStarted) workWithin();
  });
  // Halted in the middle of a save, it would block the records for every other page until the browser ends.
  page.onLeave((isKept) => isKept && worker?.terminate());

  return keeperBehind(
    (name, values) => new Promise((resolve, reject) => send({ id: ++calls, name, values, resolve, reject })),
  );
}

function startWorker(): Worker | null {
  try {
    return new Worker(new URL("./keeperWorker.ts", import.meta.url), { type: "module" });
  } catch {
    return null;
  }
}
