/*
 * Checks that readJson limits a body by its bytes and by its count of separating marks.
 */
import { expect, it } from "vitest";
import { MB } from "../services.ts";
import { readJson } from "./body.ts";

const read = (json: string, ...limits: [most?: number, marks?: number]) =>
  readJson(new Request("http://api.test", { method: "POST", body: json }), ...limits);

it("takes a long text as it is, and no body of countless small values", async () => {
  const data = "A".repeat(9 * MB);
  expect((await read(JSON.stringify({ entries: [{ data }] }), 10 * MB, 3)) as object).toEqual({ entries: [{ data }] });
  // Two opening marks and 50,001 commas exceed 50,000. The JSON is never closed, so 413 rather
  // than 400 shows that counting comes before parsing.
  for (const value of ["{}", "[]", "0", '""', "[["])
    await expect(read(`{"a":[${`${value},`.repeat(50_001)}`)).rejects.toMatchObject({ status: 413, code: "TOO_LARGE" });
  await expect(read(`"${data}"`)).rejects.toThrow("The request is larger than 1 MB.");
});
