import { inSlices } from "@/platform/inSlices";
import type { BizStore } from "@/store/createBiz";
import { snapshotSteps } from "../../insights/snapshot/aiSnapshot";
import { runTool } from "../../insights/lookups/runTool";
import { textToSend } from "../../insights/noPhones";
import { askBot, type ToolRound, UNREACHABLE } from "../askBot";
import type { Endpoint } from "../endpoint";
import { NEED_DATA } from "../reply/tags";
import { type AssistantMessage, isText } from "./messages";

type OpenBooks = Pick<BizStore, "getState" | "books">;

interface Turn {
  endpoint: Endpoint;
  /** The books, where the owner has allowed them to be read. */
  books?: OpenBooks;
  signal: AbortSignal;
  /** Settles when the screen shows what was last told to it: reading large books holds the page up. */
  drawn(): Promise<void>;
  onLooking(): void;
  onDelta(text: string): void;
}

export type TurnEnd = { reply: string } | { needsData: true } | { error: string };

const MOST_ROUNDS = 3;

/** Gets the answer to a conversation, looking up what the website asks for. Once given up, it reads and sends nothing. */
export async function askAssistant(conversation: readonly AssistantMessage[], turn: Turn): Promise<TurnEnd | null> {
  const { endpoint, books, signal, onDelta } = turn;
  const messages = conversation.filter(isText);
  if (books) await turn.drawn();
  if (signal.aborted) return null;
  const data = books && (await summaryOf(books));
  if (signal.aborted) return null;

  for (const rounds: ToolRound[] = []; ;) {
    const result = await askBot(endpoint, messages, { data, rounds, onDelta, signal });
    if (signal.aborted) return null;
    if ("error" in result) return result;
    if ("reply" in result) {
      if (!data && result.reply.includes(NEED_DATA)) return { needsData: true };
      return { reply: result.reply.replace(NEED_DATA, "").trim() };
    }
    if (!books || !data || rounds.length === MOST_ROUNDS) return { error: UNREACHABLE };

    turn.onLooking();
    await turn.drawn();
    if (signal.aborted) return null;
    const [state, now] = [books.getState(), new Date()];
    const { calls } = result;
    rounds.push({
      calls,
      results: calls.map((call) => ({ id: call.id, content: runTool(state, call, now, books.books) })),
    });
  }
}

/** Books that cannot be summed up leave the question to go without them. */
async function summaryOf({ getState, books }: OpenBooks): Promise<string | undefined> {
  try {
    return textToSend(await inSlices(snapshotSteps(getState(), new Date(), books)));
  } catch {
    return undefined;
  }
}
