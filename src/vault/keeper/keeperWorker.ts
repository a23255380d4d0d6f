import { browserDatabases } from "@/platform/browserDatabases";
import type { Answer, Call } from "./workerKeeper";
import { createKeeper } from "./keeper";

/** The keeper in a worker of its own; `workerKeeper` is its other end. */
const keeper = createKeeper(browserDatabases) as unknown as Record<string, (...values: unknown[]) => Promise<unknown>>;

const answer = (message: Answer) => {
  const document = (message.result as { document?: Uint8Array } | undefined)?.document;
  postMessage(message, { transfer: document ? [document.buffer] : [] });
};

addEventListener("message", ({ data }: MessageEvent<Call>) => {
  keeper[data.name](...data.values).then(
    (result) => answer({ id: data.id, result }),
    (error: unknown) => answer({ id: data.id, error: String(error) }),
  );
});
