import { afterAll, afterEach, beforeEach, vi } from "vitest";
import { anItem, aProduct } from "@/test/builders";
import type { CloudDevice } from "./devices";
import { createTestCloud } from "./testCloud";

/** The server of a test file: empty for each test, whose timers and clock are faked. */
export async function storyCloud() {
  const cloud = await createTestCloud();
  afterAll(() => cloud.close());
  beforeEach(async () => {
    await cloud.reset();
    vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "setInterval", "clearInterval", "Date"] });
  });
  afterEach(() => void vi.useRealTimers());
  return cloud;
}

/** A shop with 1,000 bags of rice, bought at 40 and sold at 50. */
export const RICE = { products: [aProduct({ id: "p1", name: "Rice", price: 50, cost: 40, stock: 1000 })] };

/** Bills rice on credit, as an entry of its own, and answers the invoice's number. */
export async function bill({ state }: CloudDevice, qty: number): Promise<string> {
  const items = [anItem({ productId: "p1", name: "Rice", qty, rate: 50, gstRate: 0 })];
  const { no } = state.addInvoice(
    { date: "2026-07-17", billTo: "Gupta", taxType: "cgst-sgst", items },
    { mode: "credit" },
  );
  await state.whenStored();
  return no;
}

/** The rice in stock and the invoice numbers. */
export const booksOf = ({ state }: CloudDevice) => ({
  stock: state.products[0]?.stock,
  bills: state.invoices.map(({ no }) => no).toSorted(),
});

/** Lets every device send what it has, and hear of all the others. */
export async function syncAll(...devices: CloudDevice[]): Promise<void> {
  for (const device of [...devices, ...devices.slice(0, -1)]) {
    const synced = await device.sync();
    if (!synced.ok) throw new Error(`A device did not sync: ${synced.code}`);
  }
}

/** The requests of a device that match, from now on. */
export function watch({ line }: CloudDevice, match: RegExp): () => string[] {
  const from = line.requests.length;
  return () => line.requests.slice(from).filter((request) => match.test(request));
}

/** Moves the clock on; no timer fires. */
export const minutesPass = (minutes: number): void => void vi.setSystemTime(Date.now() + minutes * 60_000);
