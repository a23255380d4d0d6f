import { toast } from "@/kit/Toaster";
import { platform } from "@/store/useBiz";

/** Opens a chat. Long after the press that asked for it a browser opens no window: a message then has a button for it. */
export async function openChat(link: string): Promise<void> {
  if (await platform.page.openUrl(link)) return;
  toast("Allow popups to share on WhatsApp.", "err", { label: "Open WhatsApp", run: () => void openChat(link) });
}
