/*
 * Plays random stories on two devices that share two businesses and one test cloud, with a seeded
 * dice drawing the device and the event at each step. Beside the program, each story keeps its own
 * books: the PIN of every business per device, the quantity sold, and the PINs that a member has
 * had. After an event that power loss may have cut short, the books follow what the restarted
 * device shows. At the end a third device restores everything, and all three are held against
 * those books.
 */
import { afterAll, afterEach, beforeEach, expect, it, onTestFinished, vi } from "vitest";
import { type CloudDevice, OWNER, RAVI, cloudDevice } from "@/test/cloud/devices";
import { RICE, bill } from "@/test/cloud/stories";
import { type Fault, createTestCloud } from "@/test/cloud/testCloud";
import { type Dice, dice, firstSeed } from "@/test/dice";
import { calm, pass } from "@/test/threeDevices/time";

const cloud = await createTestCloud();
// The cloud is reset before the timers are faked, so whatever it waits for still runs on real
// time.
beforeEach(async () => {
  await cloud.reset();
  // Only the date and these timers stand still; `performance.now()` and promises go on as usual.
  const toFake = ["Date", "setTimeout", "clearTimeout", "setInterval", "clearInterval"] as const;
  vi.useFakeTimers({ now: new Date("2026-07-20T11:30"), toFake: [...toFake] });
});
afterEach(() => void vi.useRealTimers());
afterAll(cloud.close);

const EVENTS = 30;
const OK = { ok: true };
const ANSWER = { id: "pet", question: "First pet's name", answer: "Moti" };

/** One device, and the PIN that opens each business on it. */
interface Device extends CloudDevice {
  name: string;
  /**
   * Kept per device, as the same business can have a different PIN on the other one until both are
   * given the same.
   */
  pins: Map<string, string>;
  isFlaky: boolean;
}

const signIn = ({ state }: CloudDevice) => state.setUser({ ...OWNER, name: "Sri" });

async function newDevice(name: string, { oneIn, pick }: Dice): Promise<Device> {
  const plain = await cloudDevice(cloud, OWNER, cloud.asKnown, {});
  const device: Device = Object.assign(plain, { name, pins: new Map<string, string>(), isFlaky: false });
  // `isFlaky` is read at each call, so an event can change the line at any time. On a sound line
  // no dice are rolled here.
  device.line.fault = () => (device.isFlaky && oneIn(3) ? pick<Fault>(["offline", "lost", 503]) : undefined);
  signIn(device);
  onTestFinished(() => device.platform.test.close());
  return device;
}

async function restart(device: Device) {
  await device.restart();
  signIn(device);
}

/** Opens a business, from another one if its PIN allows it. */
async function enter(device: Device, bizId: string) {
  // When switching fails, the business has a PIN of its own, and the way leads over the lock
  // screen.
  if (!device.state.locked && (await device.state.switchBusiness(bizId))) return;
  if (!device.state.locked) device.state.lock();
  await calm();
  // `unlock` opens the business that the lock screen names, so it has to be chosen first.
  device.state.selectLockBusiness(bizId);
  expect(await device.state.unlock(device.pins.get(bizId)!), `${device.name} opens ${bizId}`).toBe(true);
}

/** Changes the PIN of the open business, and of all others that have the same. */
async function changePin({ state, pins }: Device, pin: string) {
  const former = pins.get(state.activeBizId!);
  expect(await state.changeOwnerPin(pin)).toBe(true);
  // With 100500 for both businesses, a change to 100900 in one is noted for both; one that had
  // 100700 keeps it.
  for (const [bizId, known] of pins) if (known === former) pins.set(bizId, pin);
}

/** On a sound line, every business sends and hears everything, and the cloud copies go up. */
async function getInStep(...devices: Device[]) {
  // Two rounds: in the first, the pc syncs before the phone has sent its work, and hears of it
  // only in the second.
  for (const device of [...devices, ...devices]) {
    device.isFlaky = false;
    device.platform.test.setOnline(true);
    for (const bizId of device.pins.keys()) {
      await enter(device, bizId);
      expect(await device.sync(), `${device.name} syncs ${bizId}`).toEqual(OK);
      device.platform.test.setVisible(true);
      await calm();
    }
  }
}

/** Gives all businesses of a device one new PIN, which the cloud hears of. */
async function giveOnePin(device: Device, pin: string) {
  for (const bizId of device.pins.keys()) {
    await enter(device, bizId);
    // If the first change covered both businesses, the second turn finds the PIN in place and
    // changes nothing.
    if (device.pins.get(bizId) !== pin) await changePin(device, pin);
  }
  await getInStep(device);
  const { storage } = device.platform;
  // Takes the values and not the keys, so that a failure shows what is still waiting.
  const owed = storage.keys().flatMap((key) => (key.startsWith("ravelkit.newPin.") ? [storage.get(key)] : []));
  expect(owed, `${device.name} owes nothing`).toEqual([]);
}

async function restore(device: Device, shops: string[], pin: string) {
  expect(await device.state.restoreAllFromCloud(OWNER.uid, pin)).toEqual({ ok: true, count: shops.length });
  for (const bizId of shops) device.pins.set(bizId, pin);
}

/** The power fails in the middle of a restore; its owner goes on with what is there. */
async function restoreInTwoSteps(device: Device, shops: string[], pin: string, writes: number) {
  device.platform.test.stopAfterWrites(writes);
  // The answer is not looked at, as the restore may break off anywhere; what counts is what the
  // restart finds.
  await device.state.restoreAllFromCloud(OWNER.uid, pin);
  await calm();
  await restart(device);
  if (!device.state.hasVault) return restore(device, shops, pin);
  expect(await device.state.unlock(pin), "what was restored opens").toBe(true);
  for (const bizId of shops) {
    // Only businesses that the first attempt did not list are pulled one by one.
    const isThere = device.state.businesses.some(({ id }) => id === bizId);
    if (!isThere) expect(await device.state.pullCloudBusiness(OWNER.uid, bizId)).toEqual(OK);
    device.pins.set(bizId, pin);
  }
}

/** Plays a random story of two businesses on two devices, and checks that nothing and nobody is shut out at its end. */
async function playStory(seed: number, told: string[]) {
  const roll = dice(seed);
  const { pick, below, oneIn } = roll;
  let numbers = 100_000;
  // The number only rises, so no PIN comes twice in a story: a roll of 41 makes the first one
  // 100042. Equal PINs would make two businesses look as if they shared one.
  const newPin = () => String((numbers += 1 + below(1000)));

  const pc = await newDevice("pc", roll);
  const first = await pc.state.setupPin(OWNER.pin, { name: "Sri Traders" });
  const shops = [first, await pc.state.createBusiness({ name: "Sri Oils" })];
  const sold = new Map(shops.map((bizId) => [bizId, 0]));
  /** The PINs that a member has had in each business, the latest first. */
  const staffPins = new Map(shops.map((bizId) => [bizId, [RAVI.pin]]));
  for (const bizId of shops) {
    pc.pins.set(bizId, OWNER.pin);
    await enter(pc, bizId);
    pc.biz.setState({ ...RICE, staff: [{ id: RAVI.staffId, name: "Ravi", status: "active" }] });
    await pc.state.setStaffLogin(RAVI.staffId, RAVI.email, RAVI.pin, ["sales"]);
    const isSet = pc.state.setRecoveryConfig(OWNER.pin, { method: "question", securityQuestion: ANSWER });
    // The clock is moved before the promise is awaited: under faked timers, a delay inside it
    // would never end by itself.
    await pass(500);
    expect(await isSet).toEqual(OK);
  }
  // The phone can restore only what has gone up to the cloud.
  await getInStep(pc);
  const phone = await newDevice("phone", roll);
  await restore(phone, shops, OWNER.pin);

  async function sell(device: Device) {
    const bizId = device.state.activeBizId!;
    const qty = 1 + below(3);
    await bill(device, qty);
    sold.set(bizId, sold.get(bizId)! + qty);
  }

  async function reset({ state, pins }: Device, pin: string) {
    const bizId = state.activeBizId!;
    state.lock();
    const done = await state.resetOwnerPinWithRecoveryAnswer(bizId, ANSWER.answer, pin);
    // Unlike `changePin`, this notes the new PIN for the one business alone.
    if (done.ok) pins.set(bizId, pin);
    return done;
  }

  /** The power fails while these businesses get a new PIN: all of them have it afterwards, or none. */
  async function losePower(device: Device, changed: string[], change: (pin: string) => Promise<unknown>) {
    // The PINs are copied first, because `change` may already note the new one in `device.pins`
    // though it did not last.
    const [pin, before] = [newPin(), new Map(device.pins)];
    device.platform.test.stopAfterWrites(below(15));
    await change(pin);
    await calm();
    await restart(device);
    device.state.selectLockBusiness(changed[0]);
    const isNew = await device.state.unlock(pin);
    // The first business decides for all. If it opens with 100900 while another still has 100500,
    // that one is noted with 100900 too, and the next `enter` by PIN fails.
    for (const bizId of changed) device.pins.set(bizId, isNew ? pin : before.get(bizId)!);
    if (!isNew) await enter(device, changed[0]);
  }

  const events: [what: string, often: number, run: (device: Device) => unknown][] = [
    ["bills", 8, sell],
    ["goes to a business, and bills", 5, async (device) => sell((await enter(device, pick(shops)), device))],
    ["waits", 4, () => pass(pick([300, 900, 2500]))],
    ["gets another line", 4, (device) => (device.isFlaky = oneIn(2))],
    ["goes offline", 3, ({ platform }) => platform.test.setOnline(false)],
    ["comes online", 3, ({ platform }) => platform.test.setOnline(true)],
    ["looks at the page", 2, ({ platform }) => platform.test.setVisible(true)],
    ["gets a new PIN", 4, (device) => changePin(device, newPin())],
    [
      "loses power during a new PIN",
      2,
      async (device) => {
        const former = device.pins.get(device.state.activeBizId!);
        // The same businesses that `changePin` would cover, since they share the PIN of the open
        // one.
        const changed = shops.filter((bizId) => device.pins.get(bizId) === former);
        await losePower(device, changed, (pin) => device.state.changeOwnerPin(pin));
      },
    ],
    ["has forgotten the PIN", 2, async (device) => expect(await reset(device, newPin())).toEqual(OK)],
    [
      "loses power after a forgotten PIN",
      1,
      (device) => losePower(device, [device.state.activeBizId!], (pin) => reset(device, pin)),
    ],
    [
      "gives a member a new PIN",
      3,
      async () => {
        const pins = staffPins.get(phone.state.activeBizId!)!;
        // The newest goes in front, which leaves the one before it at index 1 for the check at the
        // end.
        pins.unshift(newPin());
        expect(await phone.state.setStaffLogin(RAVI.staffId, RAVI.email, pins[0], ["sales"])).toBe(true);
      },
    ],
    [
      "locks",
      3,
      async (device) => {
        device.state.lock();
        if (oneIn(2)) await calm();
        await enter(device, pick(shops));
      },
    ],
    [
      "loses power around a bill and a cycle",
      4,
      async (device) => {
        const bizId = device.state.activeBizId!;
        device.platform.test.stopAfterWrites(below(30));
        const no = await bill(device, 1);
        // Not awaited, so the power can fail in the middle of the cycle.
        void device.sync();
        await calm();
        await restart(device);
        await enter(device, bizId);
        // The bill may or may not have reached the disk; it counts only if its number is there
        // after the restart.
        if (device.state.invoices.some((invoice) => invoice.no === no)) sold.set(bizId, sold.get(bizId)! + 1);
      },
    ],
    [
      "gives way to a new phone",
      2,
      async () => {
        // The phone is about to lose all it holds, so its work has to reach the cloud first.
        await getInStep(pc, phone);
        const pin = newPin();
        // A restore takes a single PIN for all businesses.
        await giveOnePin(pick([pc, phone]), pin);
        phone.state.factoryReset();
        // `factoryReset` returns while the records are still being cleared; it also sets `user` to
        // null, hence the new sign-in.
        await calm();
        signIn(phone);
        await (oneIn(2) ? restore(phone, shops, pin) : restoreInTwoSteps(phone, shops, pin, below(60)));
      },
    ],
  ];
  // Each event stands here as often as its number says: "bills" has 8 of 50 places, so it is drawn
  // about one time in six.
  const table = events.flatMap((event) => Array.from({ length: event[1] }, () => event));

  for (let count = 0; count < EVENTS; count++) {
    const [device, [what, , run]] = [pick([pc, phone]), pick(table)];
    // Told before it runs, so the last line of a failed story names the event that failed.
    told.push(`${device.name} ${what}`);
    // Gives each event a later time; setting the clock fires no timers.
    vi.setSystemTime(Date.now() + 1000);
    await run(device);
    await calm();
  }

  told.push("both get one PIN");
  await getInStep(pc, phone);
  const pin = newPin();
  for (const device of [pc, phone]) await giveOnePin(device, pin);
  told.push("a third device restores");
  const third = await newDevice("third", roll);
  await restore(third, shops, pin);
  for (const device of [pc, phone, third]) {
    await getInStep(device);
    for (const bizId of shops) {
      await enter(device, bizId);
      // The sales of all devices count together: 7 sold leaves 993 on each of them.
      expect(device.state.products[0].stock, `${device.name}, ${bizId}`).toBe(1000 - sold.get(bizId)!);
    }
    device.state.lock();
    // A member whose PIN never changed has no former one; the zeros stand for a PIN that `newPin`
    // never gives.
    for (const [bizId, [latest, former = "000000"]] of staffPins) {
      const opens = async (tried: string) =>
        (await device.state.staffAuth(RAVI.email, tried)).some((match) => match.bizId === bizId);
      expect([await opens(latest), await opens(former)], `${device.name}, Ravi in ${bizId}`).toEqual([true, false]);
    }
  }
}

/** `STORIES=300` plays so many, `SEED=7` that one again. */
const seeds = Array.from(
  { length: Number(process.env.STORIES) || (process.env.SEED ? 1 : 2) },
  (_, at) => firstSeed() + at,
);

it.each(seeds)("every business opens and syncs with the latest PIN, and has every bill (SEED=%i)", async (seed) => {
  const told: string[] = [];
  await playStory(seed, told).catch((failure: Error) => {
    // The same error is thrown on, with its stack, and its seed plays the story again.
    failure.message += `\nSEED=${seed}, after:\n${told.join("\n")}`;
    throw failure;
  });
});
