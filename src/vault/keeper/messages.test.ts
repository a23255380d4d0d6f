import { expect, it } from "vitest";
import { handedOver } from "./messages";

it("gives away long texts, and no file, which has a `text` too", () => {
  const text = new Uint8Array(3);
  expect(handedOver({ text }).transfer).toEqual([text.buffer]);
  expect(handedOver(new Blob(["{}"])).transfer).toEqual([]);
});
