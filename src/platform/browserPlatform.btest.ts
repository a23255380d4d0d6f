import { expect, it, onTestFinished, vi } from "vitest";
import { cdp } from "vitest/browser";
import { createBrowserPlatform } from "./browserPlatform";
import { createTestPlatform } from "@/test/testPlatform";

const stores = [{ name: "blobs", keyPath: ["k"] }, { name: "journal" }];

// The device that other tests run on must behave like the real one.
it.each([
  ["browser", createBrowserPlatform()],
  ["test device", createTestPlatform()],
])("the database of the %s keeps all changes of a write or none", async (_, platform) => {
  const database = await platform.databases.open(`shop-${Date.now()}`, 1, stores);
  await database.write([
    { store: "blobs", put: { k: "vault", v: "text" } },
    { store: "journal", put: "ten", key: ["biz", 10] },
    { store: "journal", put: "nine", key: ["biz", 9] },
    { store: "journal", put: "other", key: ["cafe", 1] },
  ]);
  expect(await database.get("blobs", ["vault"])).toEqual({ k: "vault", v: "text" });
  expect(await database.getAll("journal", { from: ["biz", 0], to: ["biz", 10] })).toEqual(["nine", "ten"]);

  await expect(
    database.write([
      { store: "journal", clear: true },
      { store: "journal", put: () => "a function cannot be stored", key: 1 },
    ]),
  ).rejects.toThrow();
  await database.write([{ store: "journal", remove: { from: ["biz", 0], to: ["biz", 9] } }]);
  expect(await database.keys("journal")).toEqual([
    ["biz", 10],
    ["cafe", 1],
  ]);
});

it("lets the page go on within a long write, and still keeps all of it or none", async () => {
  const database = await createBrowserPlatform().databases.open(`long-${Date.now()}`, 1, stores);
  let now = 0;
  const clock = vi.spyOn(performance, "now").mockImplementation(() => now);
  onTestFinished(() => clock.mockRestore());
  const happened: string[] = [];
  const slowly = (key: number) => ({
    store: "journal",
    key,
    put: {
      get text() {
        now += 100;
        happened.push(`copy ${key}`);
        queueMicrotask(() => happened.push("pause"));
        return "long";
      },
    },
  });
  await database.write([slowly(1), slowly(2), slowly(3)]);
  expect(happened).toEqual(["copy 1", "pause", "copy 2", "pause", "copy 3", "pause"]);

  const unfit = { store: "journal", put: () => "a function cannot be stored", key: 6 };
  await expect(database.write([slowly(4), slowly(5), unfit])).rejects.toMatchObject({ name: "DataCloneError" });
  expect(await database.keys("journal")).toEqual([1, 2, 3]);
});

it("goes on after another window brought a newer database", async () => {
  const { databases } = createBrowserPlatform();
  const name = `old-${Date.now()}`;
  const old = await databases.open(name, 1, [{ name: "journal" }]);
  const newer = await databases.open(name, 2, stores);
  await newer.write([{ store: "blobs", put: { k: "vault", v: "new" } }]);
  await expect(old.get("journal", 1)).rejects.toThrow();
});

it("gives a lock to one window, until another takes it away", async () => {
  const { page } = createBrowserPlatform();
  let lost = 0;
  const onLost = () => lost++;
  const release = await page.holdLock("vault", { onLost });
  expect(await page.holdLock("vault", { onLost })).toBeNull();
  const taken = await page.holdLock("vault", { steal: true, onLost });
  expect(lost).toBe(1);

  release!();
  taken!();
  await expect.poll(() => page.holdLock("vault", { onLost })).not.toBeNull();
  expect(lost).toBe(1);
});

it("says when the device has no room left", () => {
  const { storage } = createBrowserPlatform();
  expect(storage.set("big", "x".repeat(20_000_000))).toBe("full");
  expect(storage.get("big")).toBeNull();
});

it("opens no address that could run code", async () => {
  expect(await createBrowserPlatform().page.openUrl("javascript:alert(1)")).toBe(false);
});

it("puts a paper away only once it has been printed", () => {
  const { print } = createBrowserPlatform();
  const opened = vi.spyOn(window, "open");
  onTestFinished(() => opened.mockRestore());
  print.open("<p>Printed</p>");
  print.open("<p>In the print dialog</p>");
  const [printed, printing] = opened.mock.results.map(({ value }) => value as Window);
  const isDone = () => new Event("afterprint");
  printed.dispatchEvent(isDone());
  print.putAway();
  expect([printed.closed, printing.closed]).toEqual([true, false]);
  printing.dispatchEvent(isDone());
  expect(printing.closed).toBe(true);
});

it("answers every write while the browser deletes the site's data", async () => {
  const { databases } = createBrowserPlatform();
  const { origin } = location;
  const database = await databases.open(`cleared-${Date.now()}`, 1, stores);
  const write = () => database.write([{ store: "journal", put: "a bill", key: 1 }]);
  const writeAndRead = () => write().then(() => database.get("journal", 1));
  for (let times = 0; times < 20; times++) {
    let isCleared = false;
    const clearing = cdp().send("Storage.clearDataForOrigin", { origin, storageTypes: "indexeddb" });
    void clearing.then(() => (isCleared = true));
    while (!isCleared) await write().catch(() => undefined);
    // The browser is done a moment before the page hears of it; an opening that the next deletion overtakes may hang.
    await expect.poll(writeAndRead).toBe("a bill");
  }
});
