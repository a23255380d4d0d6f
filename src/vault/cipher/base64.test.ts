/*
 * Checks the base64 writer and reader against Node's own encoding, and that malformed files are
 * refused.
 */
import { randomBytes } from "node:crypto";
import { expect, it } from "vitest";
import { fromBase64File, toBase64, toBase64File } from "./base64";

// The last size is one byte more than goes into one file part, so a second part has to follow
// without a seam.
it.each([0, 1, 2, 3, 1000, 3 * 1024 * 1024 + 1])(
  "writes %i bytes as everybody does, and reads them back",
  async (size) => {
    const bytes = randomBytes(size);
    const file = new Blob(toBase64File(bytes));
    expect(await file.text()).toBe(bytes.toString("base64"));
    expect(toBase64(bytes)).toBe(bytes.toString("base64"));
    expect(bytes.equals(await fromBase64File(file))).toBe(true);
  },
);

// "QUé" is four bytes in UTF-8, so it passes the length check and fails on its signs.
it.each(["QUJ", "QU*D", "Q===", "QQ==QUJD", "QUé"])("refuses a file with %j", (text) =>
  expect(fromBase64File(new Blob([text]))).rejects.toThrow("This is no base64."),
);
