import { strToU8, zipSync } from "fflate";
import { expect, it } from "vitest";
import { parseGstr2b, readGstr2b } from "./parseGstr2b";

const statement = (docdata: unknown, rtnprd = "042025") => JSON.stringify({ rtnprd, docdata });
const zipOf = (files: Record<string, string>) =>
  zipSync(Object.fromEntries(Object.entries(files).map(([name, text]) => [name, strToU8(text)])), { level: 0 });

it("reads invoices, then notes, with the taxes of their items or else their own", () => {
  const supplier = { ctin: "27aabpr0000b1zn", trdnm: "Kesar Mills" };
  const items = [
    { cgst: 0.1, sgst: 0.2, cess: "x" },
    { igst: 900, cess: 12.004 },
  ];
  const nt = [
    { ntnum: "C1", typ: "C", dt: "9 April", val: "n/a", cgst: 9, sgst: 9, itcavl: "N" },
    { ntnum: 7, typ: "D", dt: "30-04-2025", val: 59, igst: 9 },
  ];
  const inv = [{ inum: "0042", dt: "03-04-2025", val: 5912.304, igst: 5, items, itcavl: "Y" }];
  const docdata = { cdnr: [{ ...supplier, nt }], b2b: [{ ...supplier, inv }, supplier] };
  const from = { ctin: "27AABPR0000B1ZN", name: "Kesar Mills" };
  expect(parseGstr2b(JSON.stringify({ data: { gstin: "27AAAPN0000A1Z5", rtnprd: "042025", docdata } }))).toEqual({
    gstin: "27AAAPN0000A1Z5",
    period: "2025-04",
    docs: [
      { ...from, kind: "invoice", no: "0042", date: "2025-04-03", value: 5912.3, tax: 912.3, itc: true },
      { ...from, kind: "credit", no: "C1", date: "9 April", value: 0, tax: 18, itc: false },
      { ...from, kind: "debit", no: "7", date: "2025-04-30", value: 59, tax: 9, itc: true },
    ],
  });
});

it.each([
  "null",
  "[]",
  '{"rtnprd":"042025"}',
  statement({}, "42025"),
  statement({}, "132025"),
  statement({}, "002025"),
  statement([]),
  statement({ b2b: {} }),
  statement({ b2b: [null] }),
  statement({ b2b: [{ inv: "none" }] }),
  statement({ cdnr: [{ nt: [{ items: [7] }] }] }),
])("%s is no GSTR-2B", (json) => {
  expect(parseGstr2b(json).error).toBe(
    "This is not a GSTR-2B file. On gst.gov.in open Returns > GSTR-2B, pick the month and use Download JSON.",
  );
});

it("takes the first JSON file of a zip, and a missing list as empty", async () => {
  const zip = zipOf({ "read me.txt": "", "z.JSON": statement({}, "122025"), "a.json": statement({}) });
  expect(await readGstr2b(new File([zip], "2B.ZIP"))).toEqual({ gstin: "", period: "2025-12", docs: [] });
});

it.each([
  ["a.json", "{", "This file is not valid JSON. Download it again from the portal."],
  ["a.zip", zipOf({ "a.xlsx": "" }), "The zip has no JSON file inside."],
  ["a.zip", zipOf({ "a.json": statement({}) }).fill(0, 40, 41), "This file is damaged."],
  ["a.json", new Uint8Array(25 * 2 ** 20 + 1), "This file is too large."],
])("refuses a bad %s (%#)", async (name, content, error) => {
  expect((await readGstr2b(new File([content], name))).error).toBe(error);
});
