import { readyToPrint } from "@/platform/pageSheets";
import { platform } from "@/store/useBiz";

/** Shows a page in a window of its own, where it prints itself: a large window for a sheet, a small one for a slip. */
export function openPrint(html: string, wide = false) {
  if (!platform.print.open(html, wide ? readyToPrint : undefined))
    platform.page.alert("Popup blocked — allow popups to print.");
}
