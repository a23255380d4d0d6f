import { expect, it } from "vitest";
import { createTestPlatform, type TestServer } from "@/test/testPlatform";
import { createPinLookup } from "./pinCodes";

const offices = (...PostOffice: object[]) => Response.json([{ PostOffice: PostOffice.length ? PostOffice : null }]);
const INDORE = { District: "Indore", State: "Madhya Pradesh" };

/** Looks each PIN code up in turn, and tells the answers and how often the service was asked. */
async function ask(server: TestServer, ...pins: string[]) {
  let requests = 0;
  const { network } = createTestPlatform({
    server(request) {
      requests++;
      return server(request);
    },
  });
  const lookupPin = createPinLookup(network);
  const places = [];
  for (const pin of pins) places.push(await lookupPin(pin));
  return { places, requests };
}

it("asks only for whole PIN codes, and once for each", async () => {
  const { places, requests } = await ask(
    () => offices(INDORE),
    "45200",
    "4520071",
    "45200a",
    " 452007",
    "452007",
    "452007",
  );
  const indore = { city: "Indore", state: "Madhya Pradesh" };
  expect(places).toEqual([undefined, undefined, undefined, undefined, indore, indore]);
  expect(requests).toBe(1);
});

it.each<[string, TestServer, number]>([
  ["remembers a PIN code that nobody knows", () => offices(), 1],
  ["remembers one without a state", () => offices({ District: "Indore" }), 1],
  ["asks again after a refusal", () => new Response("", { status: 503 }), 2],
  ["asks again after an answer that is none", () => new Response("<html>"), 2],
  ["asks again after a lost connection", () => Promise.reject(new TypeError("Failed to fetch")), 2],
])("%s", async (_, server, requests) => {
  expect(await ask(server, "999999", "999999")).toEqual({ places: [undefined, undefined], requests });
});
