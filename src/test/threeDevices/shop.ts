import { expect } from "vitest";
import { type CloudDevice, OWNER, RAVI, enterAsStaff, firstDevice, ownerDevice, staffDevice } from "../cloud/devices";
import type { Fault, TestCloud } from "../cloud/testCloud";
import { type Dice, dice } from "../dice";
import { morningBooks } from "../tradingDay/day";

/** One device, and the state of its line to the server. */
export interface Device extends CloudDevice {
  name: "pc" | "phone" | "staff";
  /** Every third request fails, or loses its reply. */
  isFlaky: boolean;
  /** The most entries that a page brings. */
  pageSize: number;
  /** The next such request is carried out, but its reply waits for `release`. */
  holdNext?: RegExp;
  release(): void;
}

function onBadLine(plain: CloudDevice, name: Device["name"], { oneIn, pick }: Dice): Device {
  const held: (() => void)[] = [];
  const release = () => held.splice(0).forEach((resolve) => resolve());
  const device: Device = Object.assign(plain, { name, isFlaky: false, pageSize: 200, release });

  device.line.fault = () => (device.isFlaky && oneIn(3) ? pick<Fault>(["offline", "lost", "lost", 503]) : undefined);
  const { server } = device.platform.test;
  device.platform.test.server = async (request) => {
    const reply = await server(request);
    if (device.holdNext?.test(request.url)) {
      device.holdNext = undefined;
      await new Promise<void>((resolve) => held.push(resolve));
    }
    if (!reply.ok || !request.url.includes("/pull?") || device.pageSize === 200) return reply;
    const page = (await reply.json()) as { entries: unknown[]; more: boolean };
    const entries = page.entries.slice(0, device.pageSize);
    return Response.json({ ...page, entries, more: page.more || entries.length < page.entries.length });
  };
  return device;
}

/** A business on the owner's PC, the owner's phone and a staff phone. */
export async function openShop(cloud: TestCloud, seed: number) {
  const pc = await firstDevice(cloud, morningBooks());
  expect(await pc.state.backupVaultCloud(OWNER.uid)).toMatchObject({ ok: true });
  const devices = [
    onBadLine(pc, "pc", dice(seed + 1e9)),
    onBadLine(await ownerDevice(cloud, pc.bizId), "phone", dice(seed + 2e9)),
    onBadLine(await staffDevice(cloud), "staff", dice(seed + 3e9)),
  ];
  return { bizId: pc.bizId, devices };
}

/** Opens the business. On an owner's device the staff member may try first. */
export async function open(device: Device, asStaff = false): Promise<void> {
  const isEntered = (asStaff || device.name === "staff") && (await enterAsStaff(device));
  expect(isEntered || (await device.state.unlock(OWNER.pin)), "the business opens").toBe(true);
}

/** Gives these devices a sound line, and lets them send and then pull everything. */
export async function getInStep(...devices: Device[]): Promise<void> {
  for (const device of devices) {
    Object.assign(device, { isFlaky: false, holdNext: undefined });
    device.platform.test.setOnline(true);
    device.release();
  }
  for (const device of [...devices, ...devices.slice(0, -1)])
    expect(await device.sync(), `${device.name} syncs`).toEqual({ ok: true });
}

/** Brings the business onto a device that was erased, up to the end of its first full cycle. */
export async function joinAgain(device: Device): Promise<void> {
  const { name, state } = device;
  const joined =
    name === "staff" ? state.staffCloudLogin(RAVI.email, RAVI.pin) : state.restoreAllFromCloud(OWNER.uid, OWNER.pin);
  expect(await joined, "the business comes from the cloud").toMatchObject({ ok: true });
  if (device.state.locked) await open(device);
  await getInStep(device);
}
