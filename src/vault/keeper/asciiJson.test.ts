import { expect, it } from "vitest";
import { readJson } from "./asciiJson";

it("reads every character, also in texts too long for one go", () => {
  const signs = 'Ravi é पाटील ₹ 😀\u{10ffff}\u0000\u0080\u07ff\u0800\uffff \\ "';
  for (const before of [0, 8175, 8190, 20_000]) {
    const text = "x".repeat(before) + signs.repeat(3);
    expect(readJson(new TextEncoder().encode(JSON.stringify(text)))).toBe(text);
  }
});
