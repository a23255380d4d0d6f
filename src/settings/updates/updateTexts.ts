import { APP_NAME } from "@/base/config";
import { t } from "@/language/dictionary";
import type { TextKey } from "@/language/texts";

export type Translate = (key: TextKey) => string;

export const inEnglish: Translate = (key) => t("en", key);

export const WEB_READY = "Downloaded and checked. Applying restarts the app in a second; your data stays.";
export const NOT_PERMITTED = `Permission required: Turn on 'Install unknown apps' for ${APP_NAME} in your phone's Settings > Apps, then tap Open installer again.`;

/** Bytes as megabytes with one decimal, without the unit. */
export const megabytes = (bytes: number) => (bytes / 1_048_576).toFixed(1);

/** Why something failed. The desktop app rejects with a bare text, a phone's plugin with any object. */
export const reasonOf = (failure: unknown) => String((failure as Error | null)?.message ?? failure);
