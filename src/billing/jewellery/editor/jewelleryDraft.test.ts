import { describe, expect, it } from "vitest";
import { readNumber } from "@/base/figures";
import { createBiz } from "@/store/createBiz";
import { DEFAULT_JEWELLERY_CONFIG } from "@/store/jewellery/config";
import { deriveSaleTotals } from "@/store/jewellery/totals";
import { showGstOnDocs } from "@/store/gst/gst";
import { aParty, aProduct } from "@/test/builders";
import { aRing } from "@/test/jewelleryBills";
import { createTestPlatform } from "@/test/testPlatform";
import { boughtBy } from "../../shared/whoBuys";
import {
  BLANK_EXCHANGE,
  blankJewelleryDraft,
  draftOf,
  hasGst,
  type JewelleryDraft,
  newLine,
  ofMetal,
  taxedAs,
  weighedAgain,
  whatIsMissing,
  withHisTax,
  withTag,
} from "./jewelleryDraft";
import { saveJewelleryDraft } from "./saveDraft";

const config = { ...DEFAULT_JEWELLERY_CONFIG, rates: [{ metal: "Gold", purity: "22K", rate: 6100 }] };
const aDraft = (fields: Partial<JewelleryDraft> = {}): JewelleryDraft => ({
  ...blankJewelleryDraft(config, true),
  billTo: "Meera",
  lines: [aRing()],
  ...fields,
});
const paying = (amount: number, mode: string) => ({ payments: [{ id: "p", date: "2026-07-17", amount, mode }] });
const meera = aParty({ id: "meera", name: "Meera", phone: "9800000001", gstin: "07AABCS1429B1Z5", address: "Pune" });
const ravi = aParty({ id: "ravi", name: "Ravi", phone: "" });

it.each<[Partial<JewelleryDraft>, RegExp]>([
  [{ billTo: " M " }, /^Customer name/],
  [{ lines: [aRing({ stoneWt: 11 })] }, /^Check item weights/],
  [{ lines: [{ ...aRing(), stoneValue: readNumber("-5", { label: "Stone value" }) }] }, /^Stone value: A minus/],
  [paying(62_150.21, "Gold"), /^Non-cash payment exceeds/],
  [paying(70_000, "Cash"), /^$/],
  [{ date: "0026-07-17" }, /2000 or later/],
  [{ ownSplit: "igst" }, /^IGST needs a place of supply/],
  [{ ownSplit: "igst", gstin: "27AABCS1429B1Z5" }, /^IGST needs a place of supply/],
  [{ ownSplit: "igst", gstin: "07AABCS1429B1Z5" }, /^$/],
  [{ ownSplit: "igst", placeOfSupply: "29" }, /^$/],
])("says what keeps a bill from being saved: %#", (fields, hint) => {
  expect(whatIsMissing(aDraft(fields), undefined, "27AAAPN0000A1ZU")).toMatch(hint);
});

it("prices a line from the board, and keeps its rate where the board has none", () => {
  expect(newLine(config, false)).toMatchObject({ metalRate: 6100, gstRate: 0 });
  expect(ofMetal(config, aRing(), "Gold", "22K").metalRate).toBe(6100);
  expect(ofMetal(config, aRing(), "Silver")).toMatchObject({ purity: "999", metalRate: 6000, makingCharge: 1500 });
});

it("takes the deduction off old gold, at most all of it", () => {
  expect(weighedAgain({ ...BLANK_EXCHANGE, grossWt: 10, deductionPct: 8 }).netWt).toBe(9.2);
  expect(weighedAgain({ ...BLANK_EXCHANGE, grossWt: 10, deductionPct: 150 })).toMatchObject({
    deductionPct: 100,
    netWt: 0,
  });
});

it("leaves the tax to the state of whoever buys, until somebody chooses it", () => {
  const forMeera = withHisTax(aDraft(), boughtBy(aDraft(), { party: meera }), "27AAAPN0000A1ZU");
  expect(forMeera).toMatchObject({ ownSplit: "igst", address: "Pune" });
  const chosen = taxedAs(forMeera, "cgst-sgst", "27AAAPN0000A1ZU");
  // She is registered elsewhere: else the return would have the goods go there.
  expect(chosen).toMatchObject({ ownSplit: "cgst-sgst", placeOfSupply: "27" });
  expect(withHisTax(chosen, { ...chosen, phone: "" }, "27AAAPN0000A1ZU").ownSplit).toBe("cgst-sgst");
  // So it does through a slip of the finger in her name.
  const slipped = [`${meera.name}x`, meera.name].reduce(
    (bill, billTo) => withHisTax(bill, boughtBy(bill, { billTo }), "27AAAPN0000A1ZU"),
    chosen,
  );
  expect(slipped).toMatchObject({ gstin: meera.gstin, ownSplit: "cgst-sgst", placeOfSupply: "27" });
  expect(withHisTax(forMeera, boughtBy(forMeera, { party: ravi }), "27AAAPN0000A1ZU")).toMatchObject({
    ownSplit: "cgst-sgst",
    address: "",
  });
});

it("puts a scanned tag on the line where nothing stands yet, else on one of its own", () => {
  const chain = aProduct({ name: "Chain", hsn: "7113" });
  const [blank, fresh] = [newLine(config, true), newLine(config, true)];
  const first = withTag([blank], "GC-12", { fresh, item: chain });
  expect(first).toMatchObject([{ id: blank.id, code: "GC-12", name: "Chain", metalRate: 6100 }]);
  expect(withTag(first, "GC-13", { fresh })).toMatchObject([first[0], { id: fresh.id, code: "GC-13" }]);
});

describe("saving", () => {
  const shop = () => {
    const biz = createBiz(createTestPlatform());
    biz.setState({ contacts: [meera] });
    return biz.getState;
  };

  it("links a known party, and makes a new one of a namesake with another phone", () => {
    const store = shop();
    expect(saveJewelleryDraft(store, aDraft())?.custId).toBe("meera");
    const sale = saveJewelleryDraft(store, aDraft({ phone: "9800000002" }));
    expect(store().contacts).toMatchObject([{ id: sale?.custId, phone: "9800000002", tags: "customer" }, meera]);
    // Else the next walk-in would owe in the khata of this one.
    expect(saveJewelleryDraft(store, aDraft({ billTo: "Walk-in", phone: "9800000003" }))?.custId).toBeUndefined();
    expect(store().contacts).toHaveLength(2);
  });

  it("books no payment whose amount was taken out again", () => {
    const emptied = { ...paying(0, "Cash").payments[0], amount: undefined };
    const sale = saveJewelleryDraft(shop(), aDraft({ payments: [emptied, ...paying(500, "UPI").payments] }));
    expect(sale?.payments).toMatchObject([{ amount: 500, mode: "UPI" }]);
  });

  it("leaves change that was given back out of a bill that grows", () => {
    const store = shop();
    const plain = { grossWt: 1, stoneWt: 0, makingCharge: 0, wastagePct: 0, stoneValue: 0, discount: 0, gstRate: 0 };
    const costing = (metalRate: number) => ({ lines: [aRing({ ...plain, metalRate })] });
    const payments = [paying(5000, "UPI"), paying(4800, "Cash"), paying(200, "Cash")].flatMap((each) => each.payments);
    saveJewelleryDraft(store, aDraft({ ...costing(9500), payments }));
    const edited = (fields: Partial<JewelleryDraft>) => {
      const [opened] = store().jewellerySales;
      return deriveSaleTotals(saveJewelleryDraft(store, { ...draftOf(opened, []), ...fields }, opened)!);
    };

    expect(edited({ note: "Gift" })).toMatchObject({ paid: 10_000, change: 500, due: 0 });
    expect(edited(costing(12_000))).toMatchObject({ paid: 9500, change: 0, due: 2500, status: "partial" });
    expect(store().jewellerySales[0].payments).toMatchObject([{ amount: 5000 }, { amount: 4500, mode: "Cash" }]);
  });

  it.each([{ note: "Gift" }, paying(900, "UPI")])(
    "keeps what was paid while the bill was being edited: %#",
    (typed) => {
      const store = shop();
      const opened = saveJewelleryDraft(store, aDraft(paying(1000, "UPI")))!;
      store().recordJewelleryPayment(opened.id, { date: "2026-07-18", amount: 500, mode: "Cash" });
      const edited = saveJewelleryDraft(store, { ...draftOf(opened, []), ...typed }, opened);
      expect(edited?.payments.map(({ amount }) => amount)).toEqual(["note" in typed ? 1000 : 900, 500]);
    },
  );

  it("keeps the price and the party that the bill got elsewhere while its note was being typed", () => {
    const store = shop();
    const opened = saveJewelleryDraft(store, aDraft())!;
    store().updateJewellerySale(opened.id, { lines: [aRing({ metalRate: 5000 })], custId: "kept" });
    const edited = saveJewelleryDraft(store, { ...draftOf(opened, []), note: "Gift" }, opened)!;
    expect(edited).toMatchObject({ note: "Gift", custId: "kept", lines: [{ metalRate: 5000 }] });
  });

  it.each<{ was?: string; there: string[]; here: string[]; all: string[]; payments?: JewelleryDraft["payments"] }>([
    { there: ["Ring", "Earrings"], here: ["Ring, ₹200 off", "Chain"], all: ["Ring, ₹200 off", "Earrings"] },
    { there: ["Ring"], here: ["Chain"], all: ["Chain"] },
    { there: ["Ring", "Earrings"], here: ["Ring", "Cleared #"], all: ["Ring", "Cleared #", "Earrings"] },
    { there: ["Ring", "Scanned #7"], here: ["Ring", "Too #7"], all: ["Ring", "Too #7"] },
    {
      was: "Chain #8",
      there: ["Ring", "Anew #8"],
      here: ["Ring, ₹9 off", "Chain #8"],
      all: ["Ring, ₹9 off", "Anew #8"],
    },
    { there: ["Ring"], here: ["Ring", "Chain"], ...paying(9, "UPI"), all: ["Ring"] },
  ])(
    "joins the pieces of two counters that have one bill open: $all",
    ({ was = "Chain", there, here, all, ...typed }) => {
      const store = shop();
      const piece = (name: string) => aRing({ id: name.slice(0, 4), name, code: name.split("#")[1] });
      const pieces = (names: string[]) => ({ lines: names.map(piece) });
      const opened = saveJewelleryDraft(store, aDraft(pieces(["Ring", was])))!;
      store().updateJewellerySale(opened.id, pieces(there));
      const edited = saveJewelleryDraft(store, { ...draftOf(opened, []), ...pieces(here), ...typed }, opened)!;
      expect(edited.lines.map(({ name }) => name)).toEqual(all);
    },
  );

  it("leaves a bill cancelled that was so while it was being edited, and lets one stand again that was so before", () => {
    const store = shop();
    const opened = saveJewelleryDraft(store, aDraft())!;
    store().setJewellerySaleStatus(opened.id, "cancelled");
    const edited = saveJewelleryDraft(store, { ...draftOf(opened, []), note: "Gift" }, opened)!;
    expect(edited).toMatchObject({ note: "Gift", status: "cancelled" });
    expect(saveJewelleryDraft(store, draftOf(edited, []), edited)?.status).toBe("unpaid");
  });

  it("lets a bill be corrected whose last paise were rounded up when it was paid", () => {
    const store = shop();
    const { id } = saveJewelleryDraft(store, aDraft())!;
    store().recordJewelleryPayment(id, { date: "2026-07-18", amount: 62_151, mode: "UPI" });
    const [paid] = store().jewellerySales;
    const corrected = { ...draftOf(paid, [meera]), note: "Gift" };
    expect(whatIsMissing(corrected, paid)).toBe("");
    expect(whatIsMissing({ ...corrected, ...paying(62_151.01, "UPI") }, paid)).toMatch(/^Non-cash payment exceeds/);
  });

  it("takes an unticked exchange off an edited bill, and keeps its number", () => {
    const store = shop();
    const oldGold = { ...BLANK_EXCHANGE, netWt: 20, rate: 5000 };
    const sale = saveJewelleryDraft(store, aDraft({ oldGold }))!;
    expect(sale.status).toBe("paid");
    const edited = saveJewelleryDraft(store, { ...draftOf(sale, [meera]), oldGold: undefined }, sale);
    expect(edited).toMatchObject({ oldGold: undefined, status: "unpaid", invoiceNo: "INV-0001" });
    expect(store().invoices).toHaveLength(1);
  });

  it.each(["unregistered", "registered"] as const)("gives a bill of an %s seller GST as he then stood", (gstStatus) => {
    const store = shop();
    const wasRegistered = gstStatus === "registered";
    store().setBusiness({ gstStatus });
    const lines = [aRing({ gstRate: wasRegistered ? 3 : 0 })];
    const sale = saveJewelleryDraft(store, aDraft({ lines }))!;
    store().setBusiness({ gstStatus: wasRegistered ? "composition" : "registered" });
    expect([hasGst(store(), sale), hasGst(store())]).toEqual([wasRegistered, !wasRegistered]);

    saveJewelleryDraft(store, { ...draftOf(sale, []), note: "Gift" }, sale);
    expect(showGstOnDocs({ gstStatus: store().invoices[0].gstStatus })).toBe(wasRegistered);
    // He had only forgotten to say that he is registered: the tax that he now adds is to be filed.
    saveJewelleryDraft(store, { ...draftOf(sale, []), lines: [aRing()] }, sale);
    expect(showGstOnDocs({ gstStatus: store().invoices[0].gstStatus })).toBe(true);
  });
});
