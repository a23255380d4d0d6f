import { expect, it, vi } from "vitest";
import { page } from "vitest/browser";
import { platform, useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { pickFolder } from "@/vault/shared/backupFolder";
import { FolderBanner } from "./FolderBanner";

it("asks the owner after unlocking for the folder that a closed browser has forgotten, until one press gives it", async () => {
  window.showDirectoryPicker = async () =>
    (await navigator.storage.getDirectory()).getDirectoryHandle("Backups", { create: true });
  await pickFolder(platform);
  const allowed = vi.fn().mockResolvedValue("prompt");
  Object.assign(FileSystemHandle.prototype, { queryPermission: allowed });
  useBiz.setState({
    session: { kind: "owner" },
    async backUpToFolder() {
      allowed.mockResolvedValue("granted");
      return { ok: true, path: "hatuvesk/Sri Traders/backup.json" };
    },
  });
  draw(<FolderBanner />);
  await expect.element(page.getByRole("status")).toHaveTextContent('the folder "Backups" are paused');
  await page.getByRole("button", { name: "Allow" }).click();
  await expect.element(page.getByRole("status")).not.toBeInTheDocument();
  // So does one in which the page stood hidden over a Sunday.
  allowed.mockResolvedValue("prompt");
  document.dispatchEvent(new Event("visibilitychange"));
  await expect.element(page.getByRole("status")).toHaveTextContent('the folder "Backups" are paused');
});
