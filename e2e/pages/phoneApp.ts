import type { Page } from "@playwright/test";
import { testPhoneApp } from "../../src/test/appShells";

/** For `newDevice`: an Android phone. */
export const ANDROID = { userAgent: "Mozilla/5.0 (Linux; Android 14) Mobile", viewport: { width: 360, height: 740 } };

type Plugins = Record<string, Record<string, (...values: unknown[]) => unknown>>;

/** From its next load on, the page runs inside the stand-in for the Android app. Gives that phone's disk and line. */
export async function asPhoneApp(page: Page) {
  const { plugins, machine } = testPhoneApp();
  await page.exposeFunction("askPhone", (plugin: string, call: string, wish: unknown) =>
    (plugins as unknown as Plugins)[plugin][call](wish),
  );
  const pass = (type: string) => (detail: object) =>
    void page.evaluate((event) => dispatchEvent(new CustomEvent(event.type, event)), { type, detail });
  await plugins.Filesystem.addListener("progress", pass("phone:progress"));
  await plugins.CapacitorUpdater.addListener("download", pass("phone:download"));

  await page.addInitScript((names) => {
    const { askPhone } = window as unknown as Plugins[string];
    async function addListener(event: string, listener: (detail: unknown) => void) {
      const heard = (sent: Event) => listener((sent as CustomEvent).detail);
      addEventListener(`phone:${event}`, heard);
      return { remove: async () => removeEventListener(`phone:${event}`, heard) };
    }
    const plugin = (name: string) =>
      new Proxy({}, { get: (_, call) => (call === "addListener" ? addListener : askPhone.bind(null, name, call)) });
    const Capacitor = {
      isNativePlatform: () => true,
      getPlatform: () => "android",
      isPluginAvailable: (name: string) => names.includes(name),
      Plugins: Object.fromEntries(names.map((name) => [name, plugin(name)])),
    };
    Object.assign(window, { Capacitor });
  }, Object.keys(plugins));
  return machine;
}
