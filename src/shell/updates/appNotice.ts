import { t } from "@/language/dictionary";
import { updater } from "@/settings/shared/updater";
import { useBiz } from "@/store/useBiz";
import { createUpdateNotice } from "./updateNotice";

/** The app's own notice, in whichever language is chosen at the moment. */
export const updateNotice = createUpdateNotice(updater, (key) => t(useBiz.getState().lang, key));
