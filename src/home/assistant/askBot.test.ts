import { expect, it } from "vitest";
import { createTestPlatform } from "@/test/testPlatform";
import { askBot } from "./askBot";
import { NO_ANSWER, NO_ASSISTANT } from "./endpoint";
import { transcribe } from "./voice/transcribe";

const json = (body: unknown, status = 200) => Response.json(body, { status });
const page = (status: number) => new Response("<h1>Oops</h1>", { status, headers: { "content-type": "text/html" } });
const NO_LINE = undefined;
const silence = () => new DOMException("The server took too long.", "TimeoutError");
/** A reply that falls silent after its first words. */
const stuck = (words: string, type = "text/plain") => {
  const body = new ReadableStream({
    start: (reader) => reader.enqueue(new TextEncoder().encode(words)),
    pull: (reader) => reader.error(silence()),
  });
  return new Response(body, { headers: { "content-type": type } });
};
const QUESTION = [{ role: "user", text: "Hello" }];

/** A website that gives these replies, one after the other. */
function answering(replies: (Response | DOMException | undefined)[], base = "https://website.test") {
  const requests: Request[] = [];
  const { network } = createTestPlatform({
    server(request) {
      const reply = replies[requests.push(request) - 1];
      return reply instanceof Response ? reply : Promise.reject(reply ?? new TypeError("Failed to fetch"));
    },
  });
  return { network, base, requests };
}

it("sends the last ten messages, and only the members that have something to say", async () => {
  const website = answering([json({ ok: true, reply: "a" }), json({ ok: true, reply: "b" })]);
  const messages = Array.from({ length: 25 }, (_, at) => ({ role: at % 2 ? "bot" : "user", text: `m${at}` }));
  await askBot(website, messages, { data: "", rounds: [] });
  await askBot(website, QUESTION, { data: "{}", rounds: [{ calls: [], results: [] }], onDelta() {} });

  const [plain, full] = website.requests;
  expect([plain.url, ...plain.headers]).toEqual([
    "https://website.test/api/support-bot",
    ["content-type", "application/json"],
  ]);
  const last = messages.slice(15).map(({ text }, at) => ({ role: at % 2 ? "user" : "assistant", content: text }));
  expect(await plain.json()).toEqual({ app: "hatu", messages: last });
  expect(await full.text()).toBe(
    '{"app":"hatu","messages":[{"role":"user","content":"Hello"}],"data":"{}","rounds":[{"calls":[],"results":[]}],"stream":true}',
  );
});

it.each([
  ["a stream, trimmed", [new Response(" Namaste \n")], { reply: "Namaste" }],
  ["a JSON reply, as it is", [json({ ok: true, reply: " Hi " })], { reply: " Hi " }],
  ["look-ups before a reply", [json({ ok: true, reply: "x", calls: [{ id: "1" }] })], { calls: [{ id: "1" }] }],
  ["the second attempt", [page(502), json({ ok: true, reply: "Hi" })], { reply: "Hi" }],
  ["blanks", [new Response("  "), NO_LINE], { error: "Bot unreachable. Try again in a moment." }],
  ["no line, then a failure", [NO_LINE, page(500)], { error: "No internet connection." }],
  ["silence, without asking again", [silence()], { error: NO_ANSWER }],
  ["silence after a failure", [page(502), silence()], { error: "Bot unreachable (error 502)." }],
  ["a stream of nothing but silence", [stuck(" ")], { error: NO_ANSWER }],
  ["a stream that falls silent", [stuck("Half an")], { reply: "Half an" }],
  ["a JSON reply that falls silent", [stuck("{", "application/json")], { error: NO_ANSWER }],
  ["no JSON", [page(502), json(null)], { error: "Bot unreachable (error 502)." }],
  ["the website's own words", [json({ error: "Slow down" }, 429), NO_LINE], { error: "Slow down" }],
  ["nothing in it", [json({ ok: true, calls: [] }), NO_LINE], { error: "Something went wrong." }],
  ["no texts", [json({ ok: true, reply: {}, error: {} }), NO_LINE], { error: "Something went wrong." }],
])("reads %s", async (_, replies, result) => {
  const website = answering(replies);
  expect(await askBot(website, QUESTION)).toEqual(result);
  expect(website.requests).toHaveLength(replies.length);
});

const AUDIO = new Blob(["sound"], { type: "audio/mp4" });

it.each([
  [[json({ error: "Busy" }, 503), json({ ok: true, text: "chini" })], { text: "chini" }],
  [[json({ ok: true })], { text: "" }],
  [[page(404), page(405)], { error: "offline" }],
  [[page(404), page(500)], { error: "Error 500" }],
  [[json({ error: "Busy" }, 503), NO_LINE], { error: "Busy" }],
  [[NO_LINE, page(500)], { error: "offline" }],
  [[silence()], { error: NO_ANSWER }],
])("has a recording written down, case %#", async (replies, result) => {
  const website = answering(replies);
  expect(await transcribe(website, AUDIO, "hi")).toEqual(result);
  const [request] = website.requests;
  expect([request.url, request.headers.get("content-type"), await request.text()]).toEqual([
    "https://website.test/api/transcribe?lang=hi",
    "audio/mp4",
    "sound",
  ]);
});

it("sends nothing in a build without a website", async () => {
  const website = answering([], "");
  expect(await askBot(website, QUESTION)).toEqual({ error: NO_ASSISTANT });
  expect(await transcribe(website, AUDIO, "en")).toEqual({ error: "offline" });
  expect(website.requests).toEqual([]);
});
