import { inr } from "@/base/money";
import { toast } from "@/kit/Toaster";
import { platform } from "@/store/useBiz";
import { toPaise } from "./arithmetic";

/** Copies an amount as a plain number, which any other program can read, and says how that went. */
export async function copyAmount(amount: number, label: string): Promise<void> {
  if (!platform.clipboard.available) toast("Copy not supported on this device", "err");
  else if (await platform.clipboard.copy(String(toPaise(amount)))) toast(`${label} copied — ${inr(amount)}`);
  else toast("Could not copy", "err");
}
