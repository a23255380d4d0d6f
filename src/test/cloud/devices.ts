import type { BizStore } from "@/store/createBiz";
import { createBiz } from "@/store/createBiz";
import type { BizState } from "@/store/bizState";
import { QUICK_ROUNDS } from "@/test/startDevice";
import { type TestPlatform, createTestPlatform } from "@/test/testPlatform";
import { withDisk } from "@/test/withDisk";
import type { TestAccount } from "@/test/testSignIn";
import { type VaultServices, notConfigured } from "@/vault/services";
import type { Line, TestCloud } from "./testCloud";

export const OWNER = { uid: "uid-owner", email: "owner@sri.in", pin: "482913" };
export const RAVI = { uid: "uid-ravi", email: "ravi@sri.in", emailVerified: true, pin: "224466", staffId: "st1" };

export type Member = typeof RAVI;

/** A device with the real store, vault and live sync. Its timers are the test's to fake. */
export interface CloudDevice {
  platform: TestPlatform;
  biz: BizStore;
  line: Line;
  /** The store as it is now, with its actions. */
  readonly state: BizState;
  /** Runs cycles until nothing is left or one fails, and waits for a snapshot that they began. */
  sync(): ReturnType<BizStore["liveSync"]["syncNow"]>;
  /** Its disk, which can be full. */
  disk: ReturnType<typeof withDisk>;
  /** Pulls the plug and starts again, up to the lock screen. */
  restart(): Promise<void>;
  /** Goes on in another tab, up to the lock screen there. */
  openTab(): Promise<void>;
}

/** Keeps a device from sending cloud copies. */
const WITHOUT_COPY: Partial<VaultServices> = { cloudVault: notConfigured.cloudVault };

/** A new device that is signed in, at its first screen. `ask` as in `cloud.connect`. */
export async function cloudDevice(
  cloud: TestCloud,
  account: TestAccount,
  ask = cloud.asKnown,
  services = WITHOUT_COPY,
): Promise<CloudDevice> {
  const platform = createTestPlatform({ account });
  const start = (on: TestPlatform) => createBiz(on, { rounds: QUICK_ROUNDS, services });
  const disk = withDisk(platform);
  const device: CloudDevice = {
    platform,
    disk,
    biz: start(platform),
    line: cloud.connect(platform, ask),
    get state() {
      return device.biz.getState();
    },
    async sync() {
      const synced = await device.biz.liveSync.syncNow();
      await device.biz.liveSync.idle();
      return synced;
    },
    restart: () => startOn(device.platform.test.restart()),
    openTab: () => startOn(device.platform.test.secondWindow()),
  };
  async function startOn(window: TestPlatform) {
    device.platform = window;
    device.disk = withDisk(window);
    device.biz = start(window);
    await device.state.checkVault();
  }
  await device.state.checkVault();
  return device;
}

async function mustSync(device: CloudDevice) {
  const synced = await device.sync();
  if (!synced.ok) throw new Error(`The device did not sync: ${synced.code}`);
}

/** The owner's first device with "Sri Traders", holding these records and Ravi with a login; all of it is on the server. */
export async function firstDevice(cloud: TestCloud, records: Partial<BizState> = {}) {
  const device = await cloudDevice(cloud, OWNER);
  const bizId = await device.state.setupPin(OWNER.pin, { name: "Sri Traders" });
  device.biz.setState({ staff: [{ id: RAVI.staffId, name: "Ravi", status: "active", salary: 18_000 }], ...records });
  await device.state.setStaffLogin(RAVI.staffId, RAVI.email, RAVI.pin, ["sales"]);
  await mustSync(device);
  return Object.assign(device, { bizId });
}

/** Gives a device at its first screen the business under keys of its own, as a restore does. It has not synced yet. */
export async function openAsOwner(device: CloudDevice, bizId: string, pin = OWNER.pin): Promise<void> {
  await device.state.setupPin(pin);
  device.biz.setState({ activeBizId: bizId, business: { ...device.state.business, name: "Sri Traders" } });
  await device.state.flushSave();
}

/** Another device of the owner's that has joined. */
export async function ownerDevice(cloud: TestCloud, bizId: string): Promise<CloudDevice> {
  const device = await cloudDevice(cloud, OWNER);
  await openAsOwner(device, bizId);
  await mustSync(device);
  return device;
}

/** Opens the business with a staff login that the device has; false when it does not open. */
export async function enterAsStaff({ state }: CloudDevice, { email, pin }: Member = RAVI): Promise<boolean> {
  const [match] = await state.staffAuth(email, pin);
  return match !== undefined && state.enterAsStaff(match.bizId, match.staffId);
}

/** A member's own phone, on which he has logged in and synced. */
export async function staffDevice(cloud: TestCloud, member: Member = RAVI): Promise<CloudDevice> {
  const device = await cloudDevice(cloud, member);
  const login = await device.state.staffCloudLogin(member.email, member.pin);
  if (!login.ok || !(await enterAsStaff(device, member))) throw new Error(`No login: ${JSON.stringify(login)}`);
  await mustSync(device);
  return device;
}
