import { IS_DESKTOP } from "@/base/config";
import type { DesktopShell, PhoneShell } from "./device";

/** What the phone app (a Capacitor shell) puts into the page. */
interface PhoneBridge {
  isNativePlatform(): boolean;
  getPlatform(): string;
  isPluginAvailable(name: string): boolean;
  Plugins: Record<string, unknown>;
}

/** What the desktop app (a Tauri shell) puts into the page. */
interface DesktopBridge {
  core: {
    invoke(command: string, values?: Record<string, unknown>): Promise<unknown>;
    Channel: new () => { onmessage: (message: unknown) => void };
  };
}

const bridges = globalThis as { Capacitor?: PhoneBridge; __TAURI__?: DesktopBridge };

export function phoneShell(): PhoneShell {
  const ask = <T>(question: (bridge: PhoneBridge) => T, otherwise: T): T => {
    try {
      return bridges.Capacitor ? question(bridges.Capacitor) : otherwise;
    } catch {
      return otherwise;
    }
  };
  const isNativeAppNow = () => ask((bridge) => bridge.isNativePlatform(), false);

  return {
    isNativeApp: isNativeAppNow(),
    isNativeAppNow,
    system: () => ask((bridge) => bridge.getPlatform(), "web"),
    onAndroid: () => /android/i.test(globalThis.navigator?.userAgent),
    plugin: <T>(name: string) =>
      isNativeAppNow()
        ? ask((bridge) => (bridge.isPluginAvailable(name) ? (bridge.Plugins[name] as T) : null), null)
        : null,
  };
}

export function desktopShell(): DesktopShell {
  const bridge = bridges.__TAURI__?.core;
  return {
    isDesktopApp: IS_DESKTOP || /Electron|\bRavelkitDesktop\b/i.test(globalThis.navigator?.userAgent),
    available: Boolean(bridge),
    async invoke<T>(command: string, values?: Record<string, unknown>) {
      if (!bridge) throw new Error("There is no desktop app here.");
      return (await bridge.invoke(command, values)) as T;
    },
    channel<T>(onMessage: (message: T) => void) {
      if (!bridge) return null;
      const channel = new bridge.Channel();
      channel.onmessage = (message) => onMessage(message as T);
      return channel;
    },
  };
}
