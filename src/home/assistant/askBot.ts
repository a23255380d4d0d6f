import { APP_ID } from "@/base/config";
import { textOf } from "@/base/unknown";
import type { ToolCall } from "../insights/lookups/runTool";
import { ATTEMPTS, type Endpoint, fieldsOf, isSilence, NO_ANSWER, NO_ASSISTANT, PATIENCE, readReply } from "./endpoint";

/** The look-ups that the website asked for at one time, and what the device found. */
export interface ToolRound {
  calls: ToolCall[];
  results: { id?: string; content: string }[];
}

export type BotResult = { reply: string } | { calls: ToolCall[] } | { error: string };

interface Asking {
  /** The summary of the business, as JSON text. */
  data?: string;
  rounds?: readonly ToolRound[];
  /** Asks for a streamed reply, and hears all of it so far with each piece. */
  onDelta?: (text: string) => void;
  /** Once given up, nothing more is sent. */
  signal?: AbortSignal;
}

export const UNREACHABLE = "Bot unreachable. Try again in a moment.";
export const WENT_WRONG = "Something went wrong.";
const MOST_MESSAGES = 10;

/** Sends the end of a conversation to the website. Never fails: of two failed attempts, the first says why. */
export async function askBot(
  endpoint: Endpoint,
  messages: readonly { role: string; text: string }[],
  asking: Asking = {},
): Promise<BotResult> {
  if (!endpoint.base) return { error: NO_ASSISTANT };
  const { data, rounds, onDelta, signal } = asking;
  const body = JSON.stringify({
    app: APP_ID,
    messages: messages
      .slice(-MOST_MESSAGES)
      .map(({ role, text }) => ({ role: role === "bot" ? "assistant" : "user", content: text })),
    data: data || undefined,
    rounds: rounds?.length ? rounds : undefined,
    stream: onDelta && true,
  });

  let failure: BotResult | undefined;
  for (let made = 0; made < ATTEMPTS && !signal?.aborted; made++) {
    const result = await attempt(endpoint, body, asking).catch((error: unknown) => ({
      error: isSilence(error) ? NO_ANSWER : "No internet connection.",
    }));
    if (!("error" in result)) return result;
    failure ??= result;
    if (result.error === NO_ANSWER) break;
  }
  return failure ?? { error: WENT_WRONG };
}

async function attempt({ network, base }: Endpoint, body: string, { onDelta, signal }: Asking): Promise<BotResult> {
  const headers = { "Content-Type": "application/json" };
  const request = { method: "POST", headers, body, signal, ...PATIENCE };
  const response = await network.request(`${base}/api/support-bot`, request);

  if (response.ok && response.headers.get("Content-Type")?.startsWith("text/plain")) {
    const { text, failure } = await readReply(response, onDelta);
    // What has arrived counts, also when the stream breaks off.
    const reply = text.trim();
    if (!reply && isSilence(failure)) throw failure;
    return reply ? { reply } : { error: UNREACHABLE };
  }

  const { ok, calls, reply, error } = await fieldsOf(response);
  if (!ok && !error) return { error: `Bot unreachable (error ${response.status}).` };
  if (ok && Array.isArray(calls) && calls.length > 0) return { calls: calls.map(Object) as ToolCall[] };
  return ok && textOf(reply) ? { reply: textOf(reply) } : { error: textOf(error) || WENT_WRONG };
}
