import type { Browser, BrowserContext, BrowserContextOptions, Page } from "@playwright/test";
import type { Mail } from "../../servers/api/mail";
import { startLocalCloud } from "../../servers/local";
import { expect, programRuns, test as base } from "./app";
import { OWNER_PIN, storeOf } from "./shop";

export { expect };

export const PASSWORD = "mango-season";
export const OWNER = { name: "Asha Navrangi", email: "asha@navrangi.example" };

export type Cloud = Awaited<ReturnType<typeof startCloud>>;

/** An empty cloud on free ports: the program's cloud build, the real sign-in emulator and the real server. */
export async function startCloud(browser: Browser) {
  const mails: Mail[] = [];
  const read = new Set<Mail>();
  const devices: BrowserContext[] = [];
  let now: string | undefined;
  const local = await startLocalCloud({ port: 0, mailer: { send: async (mail) => void mails.push(mail) } });

  /** Waits for a mail to this address that was not read yet, and reads the newest. */
  async function mailTo(email: string): Promise<Mail> {
    const unread = () => mails.filter((mail) => mail.to === email && !read.has(mail));
    await expect.poll(() => unread().length, { message: `A mail to ${email}` }).toBeGreaterThan(0);
    const fresh = unread();
    for (const mail of fresh) read.add(mail);
    return fresh.at(-1)!;
  }

  const codeFor = async (email: string) => /\b\d{6}\b/.exec((await mailTo(email)).text)![0];

  /** Types the mailed code with which a new device proves itself. */
  async function proveDevice(page: Page, email: string) {
    const field = page.getByRole("textbox", { name: "Verify your email" });
    await field.fill(await codeFor(email));
    await field.press("Enter");
    await expect(field).toBeHidden();
  }

  async function enter(page: Page, email: string) {
    await page.getByLabel("Email", { exact: true }).fill(email);
    await page.getByLabel("Password", { exact: true }).fill(PASSWORD);
    await page.keyboard.press("Enter");
    await proveDevice(page, email);
  }

  /** A device that has never seen the program, at its first page. `page.context().setOffline()` cuts it off. */
  async function newDevice(options?: BrowserContextOptions): Promise<Page> {
    const where = { baseURL: local.address, locale: "en-IN", timezoneId: "Asia/Kolkata" };
    const device = await browser.newContext({ ...where, ...options });
    devices.push(device);
    if (now) await device.clock.setSystemTime(now);
    const page = await device.newPage();
    await page.goto("/");
    await programRuns(page);
    return page;
  }

  /** Makes an account at the sign-in screen, and proves the device. */
  async function signUp(page: Page, { name, email } = OWNER) {
    await page.getByLabel("Your name").fill(name);
    await enter(page, email);
  }

  /** Logs in to an account on a device that is new to it. */
  async function logIn(page: Page, { email }: { email: string } = OWNER) {
    await page.getByRole("tab", { name: "Log in" }).click();
    await enter(page, email);
  }

  return {
    address: local.address,
    /** `servers.api.url` and `servers.api.database`, for looking behind the scenes. */
    servers: local.servers,
    mails,
    mailTo,
    codeFor,
    newDevice,
    proveDevice,
    signUp,
    logIn,

    /** Sets the clock of every device, also of those to come. The servers keep the true time. */
    async setClocks(time: string) {
      now = time;
      await Promise.all(devices.map((device) => device.clock.setSystemTime(time)));
    },

    /** The first device of a new account, with one business open for its owner. */
    async openShop(name = "Navrangi Traders", owner = OWNER) {
      const page = await newDevice();
      await signUp(page, owner);
      await expect(page.getByRole("heading", { name: "Set up your vault" })).toBeVisible();
      const store = await storeOf(page);
      await store.evaluate(
        async (biz, [pin, business, person]) => {
          await biz.getState().setupPin(pin, { blank: true });
          await biz.getState().createBusiness({ name: business, owner: person, type: "Wholesale" });
        },
        [OWNER_PIN, name, owner.name] as const,
      );
      await expect(page.getByRole("navigation").first()).toBeVisible();
      return { page, store };
    },

    async stop() {
      await Promise.all(devices.map((device) => device.close()));
      await local.stop();
    },
  };
}

/** A new device that has logged in looks again until it is asked for this PIN: the owner's may still be sending. */
export async function untilCloudHas(page: Page, asked: "Old owner PIN" | "Staff PIN") {
  const field = page.getByLabel(asked);
  const setUp = page.getByRole("heading", { name: "Set up your vault" });
  await expect(async () => {
    if (await setUp.isVisible()) await page.reload();
    await expect(field).toBeVisible({ timeout: 2000 });
  }).toPass();
  return field;
}

/** Asks for the account's businesses on a new device that has logged in. */
export async function restore(page: Page, pin = OWNER_PIN) {
  const field = await untilCloudHas(page, "Old owner PIN");
  await field.fill(pin);
  await field.press("Enter");
}

/** A journey with a cloud of its own. It needs `node scripts/build.mjs cloud`. */
export const test = base.extend<{ cloud: Cloud }>({
  cloud: async ({ browser }, provide) => {
    const cloud = await startCloud(browser);
    await provide(cloud);
    await cloud.stop();
  },
});
