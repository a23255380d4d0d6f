import { describe, expect, it } from "vitest";
import type { BizState } from "@/store/bizState";
import type { BizStore } from "@/store/createBiz";
import { EMPTY_STATE, PERSISTED_KEYS, persistedDocument } from "@/store/records/document";
import { setDeviceSeries } from "@/store/sales/numbering";
import { aBareRecord } from "@/test/bareRecord";
import { aProduct, aSale, anInvoice, anItem, anOrder } from "@/test/builders";
import { busyShop } from "@/test/busyShop/busyShop";
import { startDevice } from "@/test/startDevice";
import { createTestPlatform } from "@/test/testPlatform";
import { withFolder } from "@/test/testFolder";
import { withDisk } from "@/test/withDisk";
import { markLive } from "../../shared/syncMarks";
import { pickFolder } from "../../shared/backupFolder";
import { createJournalStore } from "../../journal/journalStore";

const PIN = "482913";
const UNREADABLE = "Could not read that file.";
const INVALID = "Not a valid Hatu Vesk backup file.";
const DAMAGED = "This backup is damaged. Try another one.";

const shop = busyShop({ bills: 60, team: 3 });
const backup = (data: unknown) => JSON.stringify({ app: "ravelkit", data });
/** All but when the owner set something on this device. */
function books(biz: BizStore) {
  const { business, ...lists } = persistedDocument(biz.getState());
  return JSON.parse(JSON.stringify({ ...lists, business: { ...business, ownersWord: undefined } })) as typeof shop;
}

async function openShop(pin = PIN, records = {}) {
  const platform = createTestPlatform();
  const disk = withDisk(platform);
  const folder = withFolder(platform);
  const biz = await startDevice(platform);
  const bizId = await biz.getState().setupPin(pin, { name: "Sri Traders" });
  biz.setState(records);
  const take = (text: string, secret?: string) => biz.getState().importBackup(new Blob([text]), { secret });
  return { platform, biz, bizId, disk, folder, take };
}

describe("an exported file", () => {
  it("brings every list to a new device, and to its disk", async () => {
    const lists = PERSISTED_KEYS.filter((key) => key !== "teachers" && Array.isArray(EMPTY_STATE[key]));
    const filled = lists.filter((key) => (shop[key] as unknown[]).length === 0).map((key) => [key, [aBareRecord(key)]]);
    const first = await openShop(PIN, { ...shop, ...Object.fromEntries(filled), linkInboxDone: ["in1"] });
    const second = await openShop("771204", { sales: [aSale()], invoicePrefs: { prefix: "OLD-" } });
    expect(await second.take(first.biz.getState().exportPlain())).toEqual({ ok: true });
    expect(second.platform.test.seen.questions).toEqual(["Import will REPLACE current data. Continue?"]);

    const again = await startDevice(second.platform.test.restart());
    await again.getState().unlock("771204");
    const {
      auditLogs: [unlocked, ...auditLogs],
      ...rest
    } = books(again);
    expect(unlocked.action).toBe("security.unlock");
    expect({ ...rest, auditLogs }).toEqual(books(first.biz));
  });

  it("asks with the names of its business and of the one that it would replace, where the device has several", async () => {
    const { biz, platform, take } = await openShop();
    const file = biz.getState().exportPlain();
    await biz.getState().createBusiness({ name: "Titli Sweets" });
    await take(file);
    expect(platform.test.seen.questions).toEqual([
      "Import will REPLACE current data. Continue? This file is of Sri Traders. The records of Titli Sweets would be lost.",
    ]);
  });

  it("empties what it lacks, but leaves the name and the way to recover the PIN", async () => {
    const recovery = {
      recoveryMethod: "question",
      securityQuestion: { id: "pet", question: "First pet?", answer: "Moti", updatedAt: "2026-07-01" },
    };
    const { biz, take } = await openShop(PIN, { ...shop, business: { ...shop.business, ...recovery, smtpPass: "p" } });
    const business = { name: " ", gstin: "24AAACS1234A1Z5", recoveryMethod: "otp", recoveryEmail: "thief@example.in" };
    const sales = [aSale({ customer: "Gupta Stores" })];
    expect(await take(backup({ business, sales, products: null, teachers: [{ id: "t1", name: "Meera" }] }))).toEqual({
      ok: true,
    });

    const state = biz.getState();
    const { buyersImported: _, ownersWord: __, ...profile } = state.business;
    expect(profile).toEqual({ ...EMPTY_STATE.business, ...recovery, name: shop.business.name, gstin: business.gstin });
    expect([state.products, state.purchaseBills, state.invoiceSeq]).toEqual([[], [], 1]);
    expect([...state.staff, ...state.contacts].map(({ name }) => name)).toEqual(["Meera", "Gupta Stores"]);
  });

  it("leaves the records that are as in the file untouched", async () => {
    const { biz, take } = await openShop(PIN, shop);
    const text = biz.getState().exportPlain();
    biz.setState({ sales: [aSale(), ...shop.sales] });
    await take(text);
    expect(biz.getState().products).toBe(shop.products);
    expect(biz.getState().sales.map((sale, at) => sale === shop.sales[at])).toEqual(shop.sales.map(() => true));
  });

  it("leaves aside what its device knew of merged parties and deleted items, and keeps what this one does", async () => {
    const known = (whose: string) => [
      { id: `settled ${whose}`, party: { id: whose } },
      { id: `copy of ${whose}`, mergedInto: whose },
      { id: `rice of ${whose}`, name: "Rice", stock: 1, seen: { id: `rice of ${whose}`, name: "Rice", stock: 2 } },
    ];
    const { biz, take } = await openShop(PIN, { ...shop, deletedRecords: known("ours") });
    const sale = { id: "gone", payments: [] };
    expect(await take(backup({ ...shop, deletedRecords: [...known("theirs"), sale] }))).toEqual({ ok: true });
    expect(biz.getState().deletedRecords).toEqual([...known("ours"), sale]);
  });

  it.each([
    ["before the first bill", 0, "Sri Traders"],
    ["under the former name", 1, "Sri & Sons"],
  ])("has no bill number given twice, also when it was made %s", async (_, billsInFile, name) => {
    const { biz, take } = await openShop();
    const bill = () => biz.getState().addInvoice(anInvoice()).no;
    for (let count = 0; count < billsInFile; count++) bill();
    const older = biz.getState().exportPlain();
    while (biz.getState().invoices.length < 3) bill();
    biz.getState().setBusiness({ name });
    await take(older);
    expect(bill()).toBe("INV-0004");

    await take(backup({ business: { name: "Titli Stores" }, invoices: [anInvoice()], invoiceSeq: 2 }));
    expect(bill()).toBe("INV-0002");
  });

  it.each(["", "B"])(
    "has no number of a return or an order given twice either, with the letter '%s'",
    async (letter) => {
      const soap = { name: "Soap", qty: 2, price: 50 };
      const { biz, bizId, take } = await openShop(PIN, { sales: [aSale({ id: "s1", lines: [soap] })] });
      setDeviceSeries(biz.platform.storage, bizId, letter);
      const older = biz.getState().exportPlain();
      const issue = () => {
        const items = [anItem({ ...soap, qty: 1, rate: 50, gstRate: 0 })];
        biz.getState().addCreditNote({ date: "2026-07-17", saleId: "s1", items, restock: false });
        biz.getState().addSalesOrder(anOrder({ items }));
        const { creditNotes, salesOrders } = biz.getState();
        return [...creditNotes, ...salesOrders].map(({ no }) => no);
      };
      expect(issue()).toEqual([`CN-${letter}0001`, `SO-${letter}0001`]);
      for (const given of ["0002", "0003"]) {
        await take(older);
        expect(issue()).toEqual([`CN-${letter}${given}`, `SO-${letter}${given}`]);
      }
    },
  );

  it("warns of the other devices, and changes nothing after a no", async () => {
    const { platform, biz, bizId, take } = await openShop(PIN, shop);
    markLive(biz.platform.storage, bizId);
    platform.test.answers.push(false);
    expect(await take(backup({}))).toEqual({ ok: false });
    expect(platform.test.seen.questions[0]).toMatch(/Continue\? This also replaces the data on your other devices\.$/);
    expect(biz.getState().sales).toBe(shop.sales);
  });

  it("is not called imported when the device cannot store it", async () => {
    const { disk, take } = await openShop();
    disk.fill();
    expect(await take(backup(shop))).toEqual({ ok: false, error: expect.stringContaining("The import is not saved") });
  });

  it("takes a null for a number as 0 and any other as not set, and leaves alone what it does not know", async () => {
    const { biz, take } = await openShop();
    const sale = { ...aSale({ customer: "Walk-in" }), seal: { by: null } };
    expect(await take(backup({ sales: [{ ...sale, amount: NaN, payments: null, note: null }] }))).toEqual({ ok: true });
    expect(biz.getState().sales).toStrictEqual([{ ...sale, amount: 0 }]);
  });

  it("is taken back whole when its buyers cannot be made parties", async () => {
    const { biz, take } = await openShop(PIN, shop);
    const before = books(biz);
    biz.setState({ importSaleBuyers: () => JSON.parse("") as never });
    expect(await take(backup({ sales: [aSale()] }))).toEqual({ ok: false, error: UNREADABLE });
    expect(books(biz)).toEqual(before);
  });

  it("needs no journal on a device that is alone, and a bill made meanwhile outlives a crash", async () => {
    const { platform, biz, bizId } = await openShop(PIN, { sales: [aSale()] });
    const journal = () => createJournalStore(platform.databases).entries(bizId);
    await biz.getState().importBackup(new Blob([backup(shop)]));
    expect(await journal()).toEqual([]);

    const [imported, billed] = [aSale({ customer: "Walk-in" }), aSale()];
    const crashed = await new Promise<typeof platform>((resolve) => {
      const onReplaced = () =>
        setTimeout(() => {
          biz.setState({ sales: [billed, ...biz.getState().sales] });
          void biz
            .getState()
            .whenStored()
            .then(() => resolve(platform.test.restart()));
        });
      void biz.getState().importBackup(new Blob([backup({ sales: [imported] })]), { onReplaced });
    });
    const again = await startDevice(crashed);
    await again.getState().unlock(PIN);
    expect(again.getState().sales).toEqual([billed, imported]);
  });

  it.each([
    ["an empty file", "", UNREADABLE],
    ["a page from the web", "<html>{}</html>", UNREADABLE],
    ["a file cut short", backup(shop).slice(0, -2000), UNREADABLE],
    ["a file without its last bracket", backup(shop).slice(0, -1), UNREADABLE],
    ["two files in one", backup({}) + backup({}), UNREADABLE],
    ["a broken record", backup({ sales: [{ id: "s1" }] }).replace('"s1"', "s1"), UNREADABLE],
    ["null", "null", INVALID],
    ["a list", "[]", INVALID],
    ["an empty object", "{}", INVALID],
    ["another tag", JSON.stringify({ app: "ravelkit ", data: {} }), INVALID],
    ["a tag that is only inherited", '{"__proto__":{"app":"ravelkit"},"data":{}}', INVALID],
    ["no data", backup(undefined), INVALID],
    ["a text as data", backup("{}"), INVALID],
    ["a list as data", backup([{}]), INVALID],
    ["an object for a list", backup({ sales: {} }), INVALID],
    ["a list for an object", backup({ invoiceSeqBy: [] }), INVALID],
    ["a text for a number", backup({ invoiceSeq: "7" }), INVALID],
    ["an endless number", backup({ invoiceSeq: 7 }).replace("7", "1e999"), INVALID],
    ["a text for the numbering", backup({ invoicePrefs: "INV-" }), INVALID],
    ["a text for the profile", backup({ business: "Sri" }), INVALID],
    ["a number for the name", backup({ business: { name: 7 } }), INVALID],
    ["null for the GSTIN", backup({ business: { gstin: null } }), INVALID],
    ["null among the records", backup({ products: [aProduct(), null] }), INVALID],
    ["a list among the records", backup({ contacts: [[]] }), INVALID],
    ["a sale whose buyer cannot be read", backup({ sales: [aSale({ customer: 7 as never })] }), INVALID],
    ["a text for an amount", backup({ sales: [aSale({ amount: "x" as never })] }), INVALID],
    ["a sale without an id", backup({ sales: [aSale({ id: undefined })] }), INVALID],
    ["a sale without a date", backup({ sales: [aSale({ date: undefined })] }), INVALID],
    ["null for the items of an invoice", backup({ invoices: [anInvoice({ items: null as never })] }), INVALID],
    [
      "an item without a quantity",
      backup({ invoices: [{ ...anInvoice(), items: [{ name: "Dal", rate: 9 }] }] }),
      INVALID,
    ],
    ["a text for a godown's stock", backup({ products: [{ ...aProduct(), stockAt: { g1: "4" } }] }), INVALID],
    ["a text for the bank accounts", backup({ business: { bankAccounts: "SBI" } }), INVALID],
    ["the record of a staff phone", JSON.stringify({ v: 2, salt: "", owner: null, staff: {} }), INVALID],
  ])("is turned away: %s", async (_, text, error) => {
    const { biz, take } = await openShop(PIN, shop);
    const before = books(biz);
    expect(await take(text)).toEqual({ ok: false, error });
    expect(books(biz)).toEqual(before);
  });
});

describe("a folder backup", () => {
  /** With `byStaff`, Ravi has sold a bag of rice since the owner last saved, and changed what else he could. */
  async function folderBackup(byStaff = false, meddle: (books: BizState) => Partial<BizState> = () => ({})) {
    const products = [aProduct({ id: "rice", cost: 900, price: 1000, stock: 10 })];
    const staff = [{ id: "st1", name: "Ravi", status: "active", salary: 18_000 }];
    const { platform, biz, bizId, folder } = await openShop(PIN, {
      products,
      staff,
      purchaseBills: shop.purchaseBills,
      business: { ...shop.business, upiId: "sri@upi" },
    });
    await pickFolder(platform);
    if (byStaff) {
      await biz.getState().setStaffLogin("st1", "ravi@sri.in", "224466", ["sales"]);
      biz.getState().lock();
      await biz.getState().staffAuth("ravi@sri.in", "224466");
      await biz.getState().enterAsStaff(bizId, "st1");
      const lines = [{ productId: "rice", name: "Rice", qty: 1, price: 1000, cost: 0 }];
      biz.setState({ sales: [aSale({ amount: 1000, cost: 0, lines })], ...meddle(biz.getState()) });
    }
    const written = await biz.getState().backUpToFolder();
    return folder.files.get(written.ok ? written.path : "")!.text();
  }

  it("opens with the present PIN, or with the one that it was made under", async () => {
    const text = await folderBackup();
    expect(await (await openShop()).take(text)).toEqual({ ok: true });

    const { biz, take } = await openShop("771204");
    expect(await take(text)).toEqual({ ok: false, needsSecret: true });
    expect(await take(text, "000111")).toEqual({
      ok: false,
      needsSecret: true,
      error: "That PIN or passphrase does not open this backup.",
    });
    expect(biz.getState().products).toEqual([]);
    expect(await take(text, PIN)).toEqual({ ok: true });
    expect(biz.getState().products).toMatchObject([{ id: "rice", cost: 900, stock: 10 }]);
  });

  it("brings what staff did last, with what only the owner sees", async () => {
    const { biz, take } = await openShop();
    expect(await take(await folderBackup(true))).toEqual({ ok: true });
    const { sales, products, staff, purchaseBills } = books(biz);
    expect([sales[0].amount, sales[0].cost, products[0].cost, staff[0].salary]).toEqual([1000, 900, 900, 18_000]);
    expect(purchaseBills).toEqual(shop.purchaseBills);
    expect(biz.getState().exportPlain()).not.toContain('"_o"');
  });

  it.each<[string, (books: BizState) => Partial<BizState>]>([
    [
      "has written his own UPI ID and more rights into it",
      ({ business, staff }) => ({
        business: { ...business, upiId: "ravi@upi", phone: "9800000147" },
        staff: staff.map((member) => ({ ...member, perms: ["sales", "undo"], payHandle: "ravi@upi" })),
      }),
    ],
    [
      "has also taken away what the owner had said, and himself",
      () => ({
        business: { ...EMPTY_STATE.business, upiId: "ravi@upi", phone: "9800000147" },
        staff: [],
        // An import takes no such party from a readable file.
        contacts: [{ id: "odd", name: 42, phone: 42 } as never],
      }),
    ],
  ])("brings only what the owner has set himself where a member %s", async (_, meddle) => {
    const text = await folderBackup(true, meddle);
    const { biz, take } = await openShop();
    expect(await take(text)).toEqual({ ok: true });
    const { business, staff, sales } = biz.getState();
    expect(business).toMatchObject({ upiId: "sri@upi", phone: "9800000147" });
    expect(staff).toMatchObject([{ name: "Ravi", loginEmail: "ravi@sri.in", perms: ["sales"], salary: 18_000 }]);
    expect([staff[0].payHandle || undefined, sales.length]).toEqual([undefined, 1]);
  });

  it.each([
    ["owner", false],
    ["staff", true],
    ["ownerWrap", true],
  ])("is turned away with a changed letter in its part %s", async (part, byStaff) => {
    const record = JSON.parse(await folderBackup(byStaff)) as Record<string, { data: string }>;
    record[part].data = record[part].data.replace(/^./, (letter) => (letter === "A" ? "B" : "A"));
    const { biz, take } = await openShop(PIN, shop);
    expect(await take(JSON.stringify(record))).toEqual({ ok: false, error: DAMAGED });
    expect(biz.getState().products).toBe(shop.products);
  });
});
