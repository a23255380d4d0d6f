/*
 * Plays a staff member who writes arbitrary changes, and checks that what only the owner sets
 * stays as it was. Each run draws from one seeded die, forges entries into the cloud, and compares
 * the owner's part before and after his device has synced and reopened. It then damages the staff
 * copy, reopens from that and compares again.
 */
import { readFileSync } from "node:fs";
import { expect, it } from "vitest";
import type { BizState } from "@/store/bizState";
import { OWNERS_LOGIN, OWNERS_PAY, OWNERS_PROFILE } from "@/store/ownersFields";
import { type BusinessDocument, PERSISTED_KEYS, persistedDocument } from "@/store/records/document";
import { type CloudDevice, OWNER, RAVI, firstDevice, staffDevice } from "@/test/cloud/devices";
import { forge, forgeStaffCopy } from "@/test/cloud/forge";
import { storyCloud, syncAll } from "@/test/cloud/stories";
import { type Dice, dice, firstSeed } from "@/test/dice";
import { type Fields, type JournalOp, isFields, recordsIn } from "../journal/journalOps";

const cloud = await storyCloud();

/** Something in every list. */
const { data } = JSON.parse(readFileSync("src/test/firstRelease/backup.json", "utf8")) as { data: BusinessDocument };

const ODD = [undefined, null, "", "x", 0, -5000, [], [null], ["x"], [{ id: "x" }], {}, { id: "x" }, true];

/** A value with parts missing, emptied or of another kind. */
function spoilt(value: unknown, die: Dice): unknown {
  // A third of the values are replaced outright. Otherwise lists and records are entered, so the
  // damage can also sit deep inside a value of the right kind.
  if (die.oneIn(3)) return die.pick(ODD);
  if (Array.isArray(value)) return value.map((each) => (die.oneIn(2) ? spoilt(each, die) : each));
  return isFields(value) ? spoiltRecord(value, die) : die.pick(ODD);
}

function spoiltRecord(record: Fields, die: Dice): Fields {
  if (die.oneIn(8)) return { id: record.id };
  // The id is never spoilt, so the change still points at a record; each other field has one
  // chance in four.
  const names = Object.keys(record).filter((name) => name !== "id" && die.oneIn(4));
  return { ...record, ...Object.fromEntries(names.map((name) => [name, spoilt(record[name], die)])) };
}

/** Any change that a member could write. JSON leaves out what has no value. */
function randomOp(books: Fields, die: Dice): JournalOp {
  const k = die.pick(PERSISTED_KEYS);
  const records = recordsIn(books[k]);
  if (records.length === 0 || die.oneIn(10)) {
    const v = spoilt(books[k], die);
    return die.oneIn(5) ? { k, d: 1 } : { k, v, ...(isFields(v) && die.oneIn(2) && { f: Object.keys(v) }) };
  }
  const record = die.pick(records);
  const id = die.oneIn(4) ? `new${die.below(5)}` : (record.id as string);
  const v = { ...spoiltRecord(record, die), id };
  if (die.oneIn(3)) return { k, id, d: 1, ...(!die.oneIn(4) && { i: 0, v }) };
  // Names come from the unspoilt record too: if `v` has shrunk to its id, a field can be named
  // here that has no value there.
  const f = Object.keys({ ...record, ...v }).filter(() => die.oneIn(2));
  return { k, id, i: die.below(3), v, ...(die.oneIn(2) && { f, was: spoiltRecord(record, die) }) };
}

/** What stands for a field that a member lacks. */
const UNSET: Fields = { perms: [], salaryType: "monthly", payMethod: "upi" };

/** All that only the owner sets, books or takes out. */
function ownersPart({ business, staff, salaries, advances, auditLogs }: BizState, lines: string[]) {
  // An empty value counts as unset: a member without `payMethod` equals one with "upi", and 0
  // equals a missing number.
  const setIn = (record: object, fields: readonly string[]) =>
    fields.map((field) => [field, (record as Fields)[field] || UNSET[field]]);
  // Members are filtered by id, not found, so a second record under the same id shows up as a
  // difference, and a removed one as an empty list. Log lines that arrive later are not compared.
  return {
    salaries,
    advances,
    profile: setIn(business, OWNERS_PROFILE),
    team: [RAVI.staffId, ...data.staff.map(({ id }) => id)].map((id) =>
      staff.filter((member) => member.id === id).map((member) => setIn(member, [...OWNERS_LOGIN, ...OWNERS_PAY])),
    ),
    log: lines.map((id) => auditLogs.find((line) => line.id === id)?.summary),
  };
}

async function reopen(device: CloudDevice) {
  await device.restart();
  expect(await device.state.unlock(OWNER.pin)).toBe(true);
}

const firstOne = firstSeed();

it.each(Array.from({ length: Number(process.env.STORIES) || 8 }, (_, at) => firstOne + at))(
  "lets the owner in to all that is his, whatever a member writes (SEED=%i)",
  async (seed) => {
    // All draws of a run come from this die in turn, so one more draw anywhere changes what the
    // same seed plays from there on.
    const die = dice(seed);
    const pc = await firstDevice(cloud, {
      ...data,
      staff: [{ id: RAVI.staffId, name: "Ravi", status: "active", salary: 18_000 }, ...data.staff],
    });
    const seen = persistedDocument((await staffDevice(cloud)).state) as Fields;
    const books: Fields = { ...seen, salaries: pc.state.salaries, advances: pc.state.advances };
    const lines = pc.state.auditLogs.map(({ id }) => id);
    const before = ownersPart(pc.state, lines);

    for (let entry = 0; entry < 4; entry++) {
      await forge(
        cloud,
        pc.bizId,
        Array.from({ length: 1 + die.below(8) }, () => randomOp(books, die)),
      );
      await syncAll(pc);
    }
    await reopen(pc);
    expect(ownersPart(pc.state, lines)).toEqual(before);

    // Saving and syncing must be over before the staff copy is forged, or a late write could
    // replace it.
    await pc.state.flushSave();
    pc.state.lock();
    await pc.biz.liveSync.idle();
    await forgeStaffCopy(pc, pc.bizId, (copy) =>
      Object.fromEntries(Object.entries(copy).map(([key, value]) => [key, die.oneIn(3) ? spoilt(value, die) : value])),
    );
    await reopen(pc);
    expect(ownersPart(pc.state, lines)).toEqual(before);
    // Without this note the comparison would prove little, as the books might have come from the
    // owner's own copy.
    expect(pc.state.syncNote?.text).toContain("was opened from the staff copy");
    await syncAll(pc);
  },
);
