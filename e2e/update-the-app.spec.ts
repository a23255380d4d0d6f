import { builtVersion } from "../src/settings/shared/versions";
import { expect, test } from "./pages/cloud";
import { ANDROID, asPhoneApp } from "./pages/phoneApp";
import { openShop, unlock } from "./pages/shop";

const INSTALLED = builtVersion();
const [WEB, APP, NEXT_WEB, NEXT_APP] = [1, 2, 3, 4].map((release) => `${INSTALLED}.${release}`);

test("a phone is offered each new release, and installs only what was checked", async ({ cloud }) => {
  const host = cloud.servers.updates;
  const page = await cloud.newDevice(ANDROID);
  const phone = await asPhoneApp(page);
  const banner = page.getByRole("region", { name: "New update" });
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();

  await test.step("above the sign-in, a web release applies on one tap", async () => {
    const { web } = host.publish({ web: WEB });
    await page.reload();
    await expect(banner).toContainText(`New update ${WEB} · Installed ${INSTALLED}`);
    expect(phone.starts).toBe(1);
    await press("Update now");
    await expect.poll(() => phone.installed).toEqual([web!.sha256]);
  });

  const release = host.publish({ native: APP, notes: "Faster bills." });
  const genuine = host.files.get(`app-${APP}.apk`)!;

  await test.step("a download is put off half way, and the next one brings a changed file", async () => {
    await page.reload();
    await cloud.signUp(page);
    await openShop(page);
    await expect(banner).toContainText("Faster bills.");
    let goOn = () => {};
    phone.slowLine = new Promise<void>((resolve) => (goOn = resolve));
    await press("Update now");
    await expect(banner).toContainText(`Downloading ${APP} — 0.1 MB of 0.3 MB33%`);
    await press("Later");
    host.files.set(`app-${APP}.apk`, "Something else");
    await press("Update now");
    await expect(banner).toContainText(`Downloading ${APP}…`);
    goOn();
    await expect(banner).toContainText("this download is not the file the release published");
    await expect(banner.getByRole("button")).toHaveText(["Later", "Try again"]);
    await press("Later");
    await page.getByLabel("Download automatically").check();
    await press("Later");
    await expect(banner).toBeHidden();
  });

  await test.step("at the next start it downloads by itself, and waits for the owner", async () => {
    host.files.set(`app-${APP}.apk`, genuine);
    phone.mayInstall = false;
    await page.goto("/settings");
    await unlock(page);
    await expect(banner.getByRole("button", { name: "Open installer" })).toBeVisible();
    await expect(page.getByText(`Update v${APP} is available`)).toBeVisible();
    await page.getByRole("link", { name: "Update", exact: true }).click();
    await expect(page.getByText(`Running v${INSTALLED} · Platform: Android App`)).toBeVisible();
    await expect(page.getByText("Android install permission needed")).toBeVisible();
    await expect(page.getByRole("switch", { name: "Install updates automatically" })).toBeChecked();
    expect(phone.installed).toHaveLength(1);

    await press("Open installer to apply");
    await expect(page.getByRole("alert")).toContainText("Install failedPermission required");
    phone.mayInstall = true;
    await press("Clear error");
    await press("Open installer to apply");
    await expect.poll(() => phone.installed.slice(1)).toEqual([release.apkSha256]);
  });

  await test.step("nor does a web release that was downloaded by itself apply by itself", async () => {
    const { web } = host.publish({ web: NEXT_WEB });
    await page.reload();
    await unlock(page);
    await expect(banner).toContainText("Applying restarts the app in a second; your data stays.");
    expect(phone.installed).toHaveLength(2);
    await press("Install and restart");
    await expect.poll(() => phone.installed.slice(2)).toEqual([web!.sha256]);
  });

  await test.step("the data section finds and installs a new app too", async () => {
    host.publish();
    await page.goto("/settings/data");
    await unlock(page);
    const card = page.getByRole("region", { name: "App updates" });
    await press("Check now");
    await expect(card).toContainText(`You are on the latest build (${INSTALLED}).`);
    const { apkSha256 } = host.publish({ native: NEXT_APP });
    await press("Check now");
    await press(`Download and install ${NEXT_APP}`);
    await card.getByRole("button", { name: "Open installer" }).click();
    await expect.poll(() => phone.installed.slice(3)).toEqual([apkSha256]);
  });
});
