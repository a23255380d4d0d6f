import "@/platform/olderBrowsers";
import { browserDatabases } from "@/platform/browserDatabases";
import { vaultHolder } from "../lock/windowLock";
import { type Answer, type Call, handedOver } from "./messages";
import { createKeeper } from "./keeper";

/** The keeper in a worker of its own; `workerKeeper` is its other end. */
const keeper = createKeeper(browserDatabases, undefined, vaultHolder) as unknown as Record<
  string,
  (...values: unknown[]) => Promise<unknown>
>;

const answer = (message: Answer) => postMessage(message, handedOver(message.result));

addEventListener("message", ({ data }: MessageEvent<Call>) => {
  keeper[data.name](...data.values).then(
    (result) => answer({ id: data.id, result }),
    (error: unknown) => answer({ id: data.id, error: String(error) }),
  );
});
