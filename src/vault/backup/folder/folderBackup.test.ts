import { afterEach, expect, it, vi } from "vitest";
import { settle, startDevice } from "@/test/startDevice";
import { withFolder } from "@/test/testFolder";
import { createTestPlatform } from "@/test/testPlatform";
import { folderNow, lastFolderBackup, pickFolder, setFolderPrefs } from "../../shared/backupFolder";
import { businessFolder } from "./folderNames";

const PLACE = "hatuvesk/Sri Traders/";

afterEach(() => void vi.useRealTimers());

async function openShop() {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "Date"], now: new Date("2026-07-15T09:05:00+05:30") });
  const platform = createTestPlatform();
  const disk = withFolder(platform);
  const biz = await startDevice(platform);
  await pickFolder(platform);
  await biz.getState().setupPin("482913", { name: "Sri Traders" });

  /** Waits for these files, and answers the next invoice number in the first. */
  async function holds(...paths: string[]) {
    await vi.waitFor(() =>
      expect([...disk.files].filter(([, file]) => file.size > 0).map(([path]) => path)).toEqual(paths),
    );
    const other = await startDevice(createTestPlatform());
    await other.getState().setupPin("482913");
    await other.getState().importBackup(disk.files.get(paths[0])!);
    return other.getState().invoiceSeq;
  }
  return { platform, biz, disk, holds };
}

it("writes each business once, as it is a minute after the first save", async () => {
  const { biz, disk, holds } = await openShop();
  await vi.advanceTimersByTimeAsync(20_000);
  biz.setState({ invoiceSeq: 42 });
  await biz.getState().createBusiness({ name: "Sri Traders." });
  await vi.advanceTimersByTimeAsync(39_000);
  expect(disk.files.size).toBe(0);
  await vi.advanceTimersByTimeAsync(1000);
  const name = "backup-2026-07-15-0906.json";
  expect(await holds(PLACE + name, `hatuvesk/Sri Traders (2)/${name}`)).toBe(42);
});

it("writes at once on locking, with the last change", async () => {
  const { biz, holds } = await openShop();
  biz.setState({ invoiceSeq: 43 });
  biz.getState().lock();
  expect(await holds(`${PLACE}backup-2026-07-15-0905.json`)).toBe(43);
});

it("writes only when asked while the switch is off, and keeps that file with the nine latest", async () => {
  const { platform, biz, disk } = await openShop();
  setFolderPrefs(platform.storage, { auto: false });
  const later = Array.from({ length: 11 }, (_, day) => `${PLACE}backup-2031-01-${10 + day}-0900.json`);
  for (const path of [...later, `${PLACE}a-letter.json`]) disk.files.set(path, new Blob(["old"]));
  await vi.advanceTimersByTimeAsync(120_000);

  const path = `${PLACE}backup-2026-07-15-0907.json`;
  expect(await biz.getState().backUpToFolder()).toEqual({ ok: true, path });
  expect([...disk.files.keys()]).toEqual([...later.slice(2), `${PLACE}a-letter.json`, path]);
  expect(lastFolderBackup(platform.storage)).toBe("2026-07-15T03:37:00.000Z");
});

it("asks for a forgotten permission when the owner wants a backup, and never by itself", async () => {
  const { platform, biz, disk } = await openShop();
  disk.isAllowed = false;
  await vi.advanceTimersByTimeAsync(60_000);
  vi.useRealTimers();
  await settle(platform);
  expect(disk.questions).toBe(0);
  await biz.getState().backUpToFolder();
  expect(disk.questions).toBe(1);
});

it("leaves no file without permission, and no empty one on a full disk", async () => {
  const { platform, biz, disk } = await openShop();
  disk.isAllowed = false;
  expect(await biz.getState().backUpToFolder()).toEqual({ ok: false, reason: "denied" });
  expect(await folderNow(platform)).toEqual({ name: "Backups", trouble: "permission" });
  Object.assign(disk, { isAllowed: true, isFull: true });
  await expect(biz.getState().backUpToFolder()).rejects.toThrow("The disk is full.");
  expect(await folderNow(platform)).toEqual({ name: "Backups", trouble: "failure" });
  expect([disk.files.size, lastFolderBackup(platform.storage)]).toEqual([0, null]);
  disk.isFull = false;
  await biz.getState().backUpToFolder();
  expect(await folderNow(platform)).toEqual({ name: "Backups", trouble: null });
});

it("gives each business a folder that Windows takes, and the same one again", () => {
  const { storage } = createTestPlatform();
  const cases = [
    ["a", "A/B: Traders", "A_B_ Traders"],
    ["b", "Sri Pvt. Ltd. ", "Sri Pvt. Ltd"],
    ["c", "SRI PVT. LTD", "SRI PVT. LTD (2)"],
    ["c", "SRI PVT. LTD", "SRI PVT. LTD (2)"],
    ["b", "Sri Pvt. Ltd.", "Sri Pvt. Ltd"],
    ["d", "..", "Business"],
    ["e", `${"x".repeat(59)} and Sons`, "x".repeat(59)],
  ];
  expect(cases.map(([id, name]) => [id, name, businessFolder(storage, id, name)])).toEqual(cases);
});
