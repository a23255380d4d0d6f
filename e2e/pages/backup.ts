import type { Page } from "@playwright/test";

/** Answers the folder picker, which no test can press, with a real folder "Backups" within the browser. */
export const offerFolder = (page: Page) =>
  page.evaluate(() => {
    const pick = async () => (await navigator.storage.getDirectory()).getDirectoryHandle("Backups", { create: true });
    Object.assign(window, { showDirectoryPicker: pick });
  });

/** Opens "Data & backup" without loading the program again. */
export async function openDataSection(page: Page) {
  await page.evaluate(() => {
    history.pushState(null, "", "/settings/data");
    dispatchEvent(new PopStateEvent("popstate"));
  });
  await page.getByRole("heading", { name: "Data freedom" }).waitFor();
}

async function saveDownload(page: Page, path: string, start: () => Promise<unknown>) {
  const [download] = await Promise.all([page.waitForEvent("download"), start()]);
  await download.saveAs(path);
  return download.suggestedFilename();
}

/** Presses "Export file", keeps the file at this path and answers its own name. */
export const exportFile = (page: Page, path: string) =>
  saveDownload(page, path, () => page.getByRole("button", { name: "Export file" }).click());

/** Presses "Backup now", and answers the path that the page names. */
export async function backUpNow(page: Page): Promise<string> {
  await page.getByRole("button", { name: "Backup now" }).click();
  return (await page.getByText("Saved: ").innerText()).replace("Saved: ", "");
}

/** Copies a file out of the offered folder. */
export const takeFromFolder = (page: Page, inFolder: string, path: string) =>
  saveDownload(page, path, () =>
    page.evaluate(async (names) => {
      let folder = await navigator.storage.getDirectory();
      for (const name of ["Backups", ...names.slice(0, -1)]) folder = await folder.getDirectoryHandle(name);
      const file = await (await folder.getFileHandle(names.at(-1)!)).getFile();
      Object.assign(document.createElement("a"), { href: URL.createObjectURL(file), download: file.name }).click();
    }, inFolder.split("/")),
  );

/** Picks a file to import, says yes once it is asked, and answers the question. */
export async function importFile(page: Page, path: string, meanwhile?: () => Promise<void>): Promise<string> {
  const question = page.waitForEvent("dialog").then(async (dialog) => {
    await dialog.accept();
    return dialog.message();
  });
  await page.getByLabel("Import file").setInputFiles(path);
  await meanwhile?.();
  const asked = await question;
  await page.getByText("Backup imported successfully.").waitFor();
  return asked;
}
