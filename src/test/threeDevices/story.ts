import { expect, onTestFinished, vi } from "vitest";
import { collectedByHand, overpaid, partyDue, sumPaid } from "@/store/parties/dues";
import { recordsOf } from "@/store/parties/matching";
import type { BusinessDocument } from "@/store/records/document";
import { duplicateNumbers } from "@/store/sales/numbering";
import type { TestCloud } from "../cloud/testCloud";
import { dice } from "../dice";
import { STEPS } from "../tradingDay/steps";
import { EDITS } from "./edits";
import { comparable, openMeasure } from "./measure";
import { type Device, getInStep, joinAgain, open, openShop } from "./shop";
import { createTally } from "./tally";
import { calm, pass, turn } from "./time";

const EVENTS = 52;
const [MINUTE, DAY] = [60_000, 86_400_000];

const weighted = <T>(table: [what: string, often: number, run: T][]) =>
  table.flatMap(([what, often, run]) => Array.from({ length: often }, () => ({ what, run })));
const TRADE = weighted([...STEPS, ...EDITS]);
/** The steps that cross one another on a bill. */
const TURNS = TRADE.filter(({ what }) => /return|delete an? (?!item|godown)|payment on/.test(what));
const BILL = TRADE.find(({ what }) => what === "invoice")!;

/** Plays one random story on three devices, and checks their books at its end. `told` gets what happened. */
export async function playStory(cloud: TestCloud, seed: number, told: string[]): Promise<void> {
  const roll = dice(seed);
  const { pick, below, oneIn } = roll;
  const { bizId, devices } = await openShop(cloud, seed);
  // The server would else keep their sockets, and with them all that they hold.
  onTestFinished(() => devices.forEach(({ platform }) => platform.test.close()));
  const measure = await openMeasure(cloud, bizId);
  /** The tally cannot know what a restored file takes away: there, the devices only have to agree. */
  const hasBackups = seed % 5 === 0;
  const files: string[] = [];
  const tally = createTally(devices[0].state);

  function trade({ biz }: Device, { what, run } = pick(TRADE)) {
    const before = biz.getState();
    told.push(`  ${what}`);
    run({ ...roll, get: biz.getState, books: biz.books });
    return [before, biz.getState()] as const;
  }

  /** Lets the device's next cycle begin, and run for a moment. */
  async function beginCycle({ platform }: Device) {
    platform.test.setVisible(true);
    vi.advanceTimersByTime(300);
    for (let turns = below(40); turns > 0; turns--) await turn();
  }

  async function restart(device: Device, asStaff = oneIn(3)) {
    await device.restart();
    await open(device, asStaff);
  }

  async function restoreBackup({ state }: Device) {
    if (state.session?.kind !== "owner") return;
    if (files.length === 0 || oneIn(3)) files.push(state.exportPlain());
    else expect(await state.importBackup(new Blob([pick(files)]))).toEqual({ ok: true });
  }

  const events = weighted<(device: Device) => unknown>([
    ["trades", 24, (device) => tally.count(...trade(device))],
    ["does three things at once", 2, (device) => [1, 2, 3].forEach(() => tally.count(...trade(device, pick(TURNS))))],
    ["returns or deletes", 8, (device) => tally.count(...trade(device, pick(TURNS)))],
    ["waits", 8, () => pass(pick([450, 900, 1500]))],
    ["saves", 2, ({ biz }) => biz.getState().flushSave()],
    ["goes offline", 3, ({ platform }) => platform.test.setOnline(false)],
    ["comes online", 3, ({ platform }) => platform.test.setOnline(true)],
    ["gets another line", 4, (device) => Object.assign(device, { isFlaky: oneIn(2), pageSize: pick([1, 2, 5, 200]) })],
    ["will wait for a reply", 2, (device) => (device.holdNext = pick([/push/, /pull/, /pull/, /snapshot/]))],
    ["gets its reply", 3, (device) => device.release()],
    ["ten minutes pass", 2, () => vi.setSystemTime(Date.now() + 11 * MINUTE)],
    [
      "a month passes",
      1,
      async () => {
        await measure();
        vi.setSystemTime(Date.now() + 31 * DAY);
        await cloud.tidy();
      },
    ],
    ["hears of the server's new start", 1, () => cloud.startAgain()],
    [
      "trades during a cycle",
      4,
      async (device) => {
        await beginCycle(device);
        tally.count(...trade(device));
      },
    ],
    [
      "locks",
      2,
      async (device) => {
        if (oneIn(2)) await beginCycle(device);
        device.state.lock();
        await calm();
        await open(device, oneIn(3));
      },
    ],
    ["is killed", 1, restart],
    [
      "loses power around a bill",
      3,
      async (device) => {
        device.platform.test.stopAfterWrites(below(8));
        const [before, after] = trade(device, BILL);
        await pass(900);
        await restart(device);
        const isKept = ({ id }: { id: string }) => id === after.auditLogs[0].id;
        if (device.state.auditLogs.some(isKept)) tally.count(before, after);
      },
    ],
    [
      "trades on a full disk",
      2,
      async (device) => {
        device.disk.fill("ok");
        tally.count(...trade(device));
        await pass(pick([450, 3000]));
        if (oneIn(2)) await restart(device);
        device.disk.free();
      },
    ],
    [
      "goes on in another tab",
      1,
      async (device) => {
        if (oneIn(2)) await beginCycle(device);
        await device.openTab();
        // The former tab takes a moment to save and lock.
        await Promise.all([open(device, oneIn(3)), pass(5000)]);
      },
    ],
    [
      "is erased and joins again",
      1,
      async (device) => {
        await getInStep(device);
        device.state.factoryReset();
        await pass(1000);
        await joinAgain(device);
      },
    ],
    ["keeps or restores a backup", hasBackups ? 3 : 0, restoreBackup],
  ]);

  for (let count = 0; count < EVENTS; count++) {
    const [device, { what, run }] = [pick(devices), pick(events)];
    told.push(`${device.name} ${what}`);
    // Nobody does two things within one millisecond.
    vi.setSystemTime(Date.now() + 1000);
    await run(device);
    await calm();
  }

  async function expectSameBooks() {
    await getInStep(...devices);
    // What a device puts right once it knows of all the others' work goes round too.
    await getInStep(...devices);
    const books = await measure();
    for (const { name, biz } of devices) {
      const state = biz.getState();
      const isStaff = state.session?.kind === "staff";
      expect(comparable(state, isStaff), name).toEqual(comparable(books, isStaff));
      for (const party of state.contacts) {
        const due = partyDue(party, recordsOf(party, books.sales, state.contacts));
        expect(biz.books.due(party), name).toBe(due);
        const { balance = 0 } = biz.books.ledger(party).at(-1) ?? {};
        expect(balance, `${name}'s ledger`).toBeCloseTo(due - overpaid(party, biz.books.salesOf(party)), 2);
      }
    }
    return books;
  }

  function expectRightBooks(books: BusinessDocument) {
    tally.expectIn(books);
    expect(duplicateNumbers({ invoices: books.invoices })).toEqual([]);
    for (const { id, paidAmount } of books.invoices) {
      const sale = books.sales.find(({ invoiceId, mode }) => invoiceId === id && mode === "credit");
      if (sale)
        expect(paidAmount).toBeCloseTo(Math.min(sale.amount, sumPaid(sale.payments) + collectedByHand(sale)), 2);
    }
  }

  told.push("all sync");
  const books = await expectSameBooks();
  if (!hasBackups) expectRightBooks(books);

  expect(await cloud.database.query("select from businesses where lost_seq > 0"), "nothing counts as lost").toEqual([]);

  told.push("all start again, the owner's devices with his PIN");
  for (const device of devices) await restart(device, false);
  await expectSameBooks();
}
