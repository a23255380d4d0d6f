import { strToU8, zipSync } from "fflate";
import { describe, expect, it } from "vitest";
import { DAMAGED_FILE, LARGE_FILE, MAX_FILE_BYTES } from "./badFile";
import { readZip } from "./zip";

const texts = (bytes: Uint8Array) => readZip(bytes).map((entry) => [entry.name, entry.text()]);
const long = Array.from({ length: 40_000 }, (_, n) => n * 7919).join();

/** An archive whose directory states another size for its only entry. */
function claiming(size: number) {
  const bytes = Buffer.from(zipSync({ "a.json": strToU8(long) }));
  bytes.writeUInt32LE(size, bytes.lastIndexOf("PK\x01\x02") + 24);
  return bytes;
}

describe("a ZIP archive", () => {
  it("gives its entries in order, packed or stored", () => {
    const bytes = zipSync({ "b.json": strToU8(long), "माल.txt": [strToU8("\ufeff₹5"), { level: 0 }], c: strToU8("") });
    expect(texts(bytes)).toEqual([
      ["b.json", long],
      ["माल.txt", "₹5"],
      ["c", ""],
    ]);
  });

  it("is read when its writer used 64-bit sizes", () => {
    const wide =
      "UEsDBC0AAAAAAGNlml3xrcMn//////////8GABQAYS5qc29uAQAQAAoAAAAAAAAACgAAAAAAAABhbW91bnQ9MTAwUEsBAh4DLQAAAAAAY2WaXfGtwycKAAAA/////wYADAAAAAAAAQAAAKSBAAAAAGEuanNvbgEACAAKAAAAAAAAAFBLBgYsAAAAAAAAAB4DLQAAAAAAAAAAAAEAAAAAAAAAAQAAAAAAAABAAAAAAAAAAEIAAAAAAAAAUEsGBwAAAACCAAAAAAAAAAEAAABQSwUGAAAAAAEAAQBAAAAA/////wAA";
    expect(texts(Buffer.from(wide, "base64"))).toEqual([["a.json", "amount=100"]]);
  });

  const flipped = Buffer.from(zipSync({ "a.json": strToU8("amount=100") }, { level: 0 }));
  flipped.write("9", flipped.indexOf("100"));

  it.each([
    ["one changed digit", flipped, DAMAGED_FILE],
    ["its end cut off", claiming(long.length).subarray(0, -30), DAMAGED_FILE],
    ["nothing but its first letters", strToU8("PK"), DAMAGED_FILE],
    ["more inside than it states", claiming(100), DAMAGED_FILE],
    ["less inside than it states", claiming(long.length + 1), DAMAGED_FILE],
    ["over 200 MB inside", claiming(200 * 2 ** 20 + 1), LARGE_FILE],
    ["over 25 MB", new Uint8Array(MAX_FILE_BYTES + 1), LARGE_FILE],
  ])("is refused with %s", (_, bytes, message) => {
    expect(() => texts(bytes)).toThrow(message);
  });
});
