import { expect, it } from "vitest";
import { readUtf8 } from "./readUtf8";

it("reads every character, also where its place runs out", () => {
  const text = "Ravi é पाटील ₹ 😀\u{10ffff}\u0000\u07ff\u0800\uffff";
  for (const before of [0, 8175, 8180, 8186, 8190, 8191]) {
    const long = "x".repeat(before) + text.repeat(3);
    expect(readUtf8(new TextEncoder().encode(long))).toBe(long);
  }
});
