import { ReadableStream as NodeStream } from "node:stream/web";
import { setTimeout as wait } from "node:timers/promises";
import { Hono } from "hono";
import { chunksOf, parseBody } from "../../api/http/body.ts";
import { type Fields, list, record } from "../../api/http/input.ts";
import { badInput, Refusal } from "../../api/http/refusal.ts";
import { MB } from "../../api/services.ts";
import { nextStep, type Question, type Step } from "./script.ts";

/** What a test has the stand-in do with one request, in place of following its script. */
type Twist = "fail" | "break off" | "cut a character" | Step;

const TRANSCRIPT = "Scripted transcript: What should I focus on today?";
const REMEMBERED = 100;

/** The assistant and the transcription, both by a fixed script. `bot` is for tests, and never reaches the disk. */
export function assistantRoutes() {
  const bot = {
    /** The last requests, word for word. */
    received: [] as string[],
    /** The type and size of the last recordings. */
    heard: [] as { type: string; size: number; lang: string }[],
    /** One is taken for each request. */
    twists: [] as Twist[],
    /** Milliseconds between two pieces of a reply. */
    pause: 15,
  };

  function remember<Entry>(entries: Entry[], entry: Entry) {
    if (entries.push(entry) > REMEMBERED) entries.shift();
    const twist = bot.twists.shift();
    if (twist === "fail") throw new Refusal(503, "SCRIPTED", "Scripted failure of the test website.");
    return twist;
  }

  const routes = new Hono()
    .post("/support-bot", async (c) => {
      const body = await bytesOf(c.req.raw);
      const twist = remember(bot.received, body.toString());
      const question = questionOf(parseBody(body));
      const step = typeof twist === "object" ? twist : nextStep(question);
      if ("calls" in step || !question.isAssistant) return c.json({ ok: true, ...step });
      const pieces = inPieces(step.reply, twist, bot.pause);
      return c.body(NodeStream.from(pieces) as ReadableStream, 200, { "content-type": "text/plain; charset=utf-8" });
    })
    .post("/transcribe", async (c) => {
      const { length: size } = await bytesOf(c.req.raw);
      const type = c.req.header("content-type") ?? "";
      remember(bot.heard, { type, size, lang: c.req.query("lang") ?? "" });
      if (size === 0 || !type.startsWith("audio/")) throw badInput("The request holds no recording.");
      return c.json({ ok: true, text: TRANSCRIPT });
    });

  return { routes, bot };
}

async function bytesOf(request: Request): Promise<Buffer> {
  const chunks = [];
  for await (const chunk of chunksOf(request, 2 * MB)) chunks.push(chunk);
  return Buffer.concat(chunks);
}

function questionOf({ messages, data, rounds = [], stream }: Fields): Question {
  const textOf = (value: unknown) => (typeof value === "string" ? value : "");
  const said = list(messages, "messages", 10).map((message) => record(message, "A message"));
  const round = list(rounds, "rounds", 3).at(-1);
  const result = round === undefined ? undefined : list(record(round, "A round").results, "results", 100)[0];
  return {
    text: textOf(said.findLast(({ role }) => role === "user")?.content).slice(0, 1000),
    data: textOf(data),
    found: result === undefined ? undefined : textOf(record(result, "A result").content),
    isAssistant: stream === true,
  };
}

/** A reply word by word, as it would be written. */
async function* inPieces(reply: string, twist: Twist | undefined, pause: number) {
  const words = reply.split(/(?<=\s)/).map((word) => Buffer.from(word));
  for (const [at, word] of words.entries()) {
    if (twist === "break off" && at >= words.length / 2) throw new Error("The reply breaks off, as the test asked.");
    // After the first byte of a character that has several.
    const cut = twist === "cut a character" ? word.findIndex((byte) => byte >= 0x80) + 1 : 0;
    for (const piece of cut > 0 ? [word.subarray(0, cut), word.subarray(cut)] : [word]) {
      yield piece;
      await wait(pause);
    }
  }
}
