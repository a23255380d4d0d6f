import { expect, it } from "vitest";
import { createDemoClinicState } from "@/store/demo/demoClinic";
import { buildDemoSchool, withDemoSchool } from "@/store/demo/demoSchool";
import { demoShop } from "@/store/demo/demoShop";
import { EMPTY_STATE, PERSISTED_KEYS } from "@/store/records/document";
import { aSale, anInvoice, anItem } from "@/test/builders";
import { busyShop } from "@/test/busyShop/busyShop";
import { firstDevice, ownerDevice } from "@/test/cloud/devices";
import { storyCloud, syncAll } from "@/test/cloud/stories";
import { aJewellerySale, aRing } from "@/test/jewelleryBills";
import { openedDocument } from "../safe";
import type { JournalOp } from "./journalOps";
import { soundOps, wholeOps } from "./soundOps";
import { isWhole, wholeValue } from "./wholeRecords";

const cloud = await storyCloud();
const INVOICE = { ...anInvoice({ items: [anItem()] }), id: "i" };

it.each<[what: string, isTaken: boolean, op: JournalOp]>([
  ["a bill", true, { k: "invoices", id: "i", i: 0, v: INVOICE }],
  ["a bill without its lines", false, { k: "invoices", id: "i", v: { ...INVOICE, items: undefined } }],
  ["a bill with a line that is none", false, { k: "invoices", id: "i", v: { ...INVOICE, items: [null] } }],
  ["a bill that loses its lines", false, { k: "invoices", id: "i", f: ["items"], v: { id: "i" } }],
  [
    "a bill whose amount could not be worked out",
    true,
    { k: "sales", id: "s", v: { ...aSale({ id: "s" }), amount: null } },
  ],
  [
    "a payment without a way of paying",
    false,
    { k: "sales", id: "s", v: { ...aSale({ id: "s" }), payments: [{ id: "p" }] } },
  ],
  ["an item without a price", true, { k: "products", id: "p", v: { id: "p", name: "Rice" } }],
  ["a deletion", true, { k: "invoices", id: "i", d: 1, v: INVOICE }],
  ["the profile without its name", false, { k: "business", f: ["name"], v: {} }],
  ["a counter", true, { k: "invoiceSeq", v: 3, was: 2 }],
  ["fields of a setting that this release changes whole", true, { k: "shortcuts", f: ["save"], v: { save: "F2" } }],
  ["fields of a list", false, { k: "godowns", f: ["g1"], v: [] }],
])("takes %s: %s", (_, isTaken, op) => expect(wholeOps(soundOps([op]))).toEqual(isTaken ? [op] : []));

it.each<[what: string, op: object]>([
  ["without its items", { k: "creditNotes", id: "cn1", d: 1, v: { id: "cn1" } }],
  ["of another name", { k: "sales", id: "cn1", d: 1, i: 0, v: aSale({ id: "s" }) }],
  ["that is none", { k: "sales", id: "cn1", d: 1, i: "x", v: 42 }],
])("makes nothing of a record %s but its deletion", (_, op) =>
  expect(wholeOps(soundOps([op]))).toEqual([{ k: (op as JournalOp).k, id: "cn1", d: 1 }]),
);

it("refuses no record of any trade", () => {
  const jewellerySales = [aJewellerySale({ lines: [aRing()] })];
  for (const books of [
    busyShop({ bills: 60, team: 3 }),
    demoShop(),
    withDemoSchool(EMPTY_STATE, buildDemoSchool()),
    createDemoClinicState("", ""),
    { jewellerySales },
  ])
    for (const [key, value] of Object.entries(books)) expect(wholeValue(key, value), key).toBe(value);
});

it.each([
  ["business", { gstin: "27AABPR0000B1ZN" }],
  ["schoolTiming", { days: "Mon" }],
  ["invoicePrefs", ["INV-"]],
  ["invoicePrefs", null],
  ["invoiceSeq", "7"],
  ["invoiceSeqBy", 7],
  ["sales", {}],
] as const)("opens a business whose %s is %j with an empty one", (key, value) =>
  expect(openedDocument({ [key]: value })).toEqual(EMPTY_STATE),
);

it("keeps what no page can show from every device, also where it came in with a snapshot", async () => {
  const none = { id: "bare" };
  const keys = PERSISTED_KEYS.filter((key) => key !== "business" && !isWhole(key, none));
  const bare = Object.fromEntries(keys.map((key) => [key, Array.isArray(EMPTY_STATE[key]) ? [none] : none]));
  const hasBare = (state: object) =>
    keys.filter((key) => JSON.stringify((state as typeof bare)[key]).includes('"bare"'));
  const shop = await firstDevice(cloud, bare);
  const home = await ownerDevice(cloud, shop.bizId);
  expect(hasBare(home.state)).toEqual([]);
  shop.biz.setState(Object.fromEntries(keys.map((key) => [key, EMPTY_STATE[key]])));
  await shop.state.whenStored();
  shop.biz.setState(bare);
  await shop.state.whenStored();
  await syncAll(shop, home);
  expect(hasBare(home.state)).toEqual([]);
});
