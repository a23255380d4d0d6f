import { applyTheme, THEME_KEY, type Theme } from "../profile/theme";
import type { Slice } from "../slice";
import { backupText } from "./backupFile";
import { deviceIdOf } from "./deviceId";
import { CLOUD_OFF_KEY, LANG_KEY, type Session, type SessionFields } from "./sessionFields";

/** Who is working, and the settings of this device. */
export interface SessionActions {
  /** Shows the business picker, or closes it. */
  setPickBiz(pickBiz: boolean): void;
  /** Changes the cloud account. That somebody's login has ended is no news for the next one. */
  setUser(user: SessionFields["user"]): void;
  setSession(session: Session | null): void;
  /** Chooses the language; its texts are fetched when the device lacks them. */
  setLang(lang: string): void;
  setTheme(theme: Theme): void;
  /** Stops cloud sync until the program is closed, or starts it again for good. */
  setCloudOff(cloudOff: boolean): void;
  dismissSyncNote(): void;
  setSync(url: string, token: string): void;
  setLastSync(lastSync: string | null): void;
  /** Saves now; true when the business was written. */
  flushSave(): Promise<boolean>;
  /** The open business as a plain backup file. */
  exportPlain(): string;
}

export const sessionActions = ({ get, set, cancelSave, saveNow, platform }: Slice): SessionActions => ({
  setPickBiz: (pickBiz) => set({ pickBiz }),
  setUser: (user) => set({ user, loginEnded: false }),
  setSession: (session) => set({ session }),

  setLang(lang) {
    platform.storage.set(LANG_KEY, lang);
    set({ lang });
  },

  setTheme(theme) {
    platform.storage.set(THEME_KEY, theme);
    applyTheme(platform.page, theme);
    set({ theme });
  },

  setCloudOff(cloudOff) {
    if (!cloudOff) platform.storage.remove(CLOUD_OFF_KEY);
    set({ cloudOff });
  },

  dismissSyncNote: () => set({ syncNote: null }),

  setSync(syncUrl, syncToken) {
    platform.storage.set("ravelkit.syncUrl", syncUrl);
    platform.storage.set("ravelkit.syncToken", syncToken);
    set({ syncUrl, syncToken, deviceId: deviceIdOf(platform.storage) });
  },

  setLastSync(lastSync) {
    if (lastSync === null) platform.storage.remove("ravelkit.lastSync");
    else platform.storage.set("ravelkit.lastSync", lastSync);
    set({ lastSync });
  },

  flushSave() {
    cancelSave();
    return saveNow();
  },

  exportPlain: () => backupText(get()),
});
