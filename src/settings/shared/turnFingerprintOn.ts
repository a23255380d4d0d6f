import { toast } from "@/kit/Toaster";
import type { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";

/** Asks for the owner's finger, and says so when it opens the app from now on. */
export async function turnFingerprintOn(t: ReturnType<typeof useT>): Promise<void> {
  const prompt = { title: t("bio_prompt_title"), cancel: t("bio_offer_no") };
  if (await useBiz.getState().enableFingerprint(prompt)) toast(t("bio_on_toast"));
}
