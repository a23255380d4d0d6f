import { calcBill, type DiscountKind, type GstMode, type GstSplit, lineAmount, toNum } from "./arithmetic";

export type Digit = "0" | "1" | "2" | "3" | "4" | "5" | "6" | "7" | "8" | "9";
export type PadKey = Digit | "00" | "." | "back" | "clear" | "add" | "action";

export interface TapeLine {
  id: number;
  amount: number;
  kind: "item" | "gst";
  qty?: number;
  rate?: number;
}

/** GST and discount as chosen and typed; they hold for the bill and for the GST tab alike. */
export interface Terms {
  gstRate: string;
  gstMode: GstMode;
  gstSplit: GstSplit;
  discountKind: DiscountKind;
  discountValue: string;
}

/** All that the calculator holds. Nothing of it is stored. */
export interface Pad {
  tab: "bill" | "gst" | "tape";
  mode: "items" | "cash";
  /** What the entry stands for; "amount" while quantity × rate is off. */
  step: "amount" | "qty" | "rate";
  entry: string;
  /** The quantity that waits for its rate. */
  qty: number;
  cash: string;
  /** Newest first. */
  tape: readonly TapeLine[];
  linesMade: number;
  terms: Terms;
}

/** Changes the pad by one of the rules below. */
export type ChangePad = (rule: (pad: Pad) => Pad) => void;

export const OPENING_PAD: Pad = {
  tab: "bill",
  mode: "items",
  step: "amount",
  entry: "",
  qty: 1,
  cash: "",
  tape: [],
  linesMade: 0,
  terms: { gstRate: "18", gstMode: "excl", gstSplit: "intra", discountKind: "flat", discountValue: "" },
};

const LONGEST = 11;

/** Whether the keys type the cash received. On the GST tab they never do. */
export const takesCash = (pad: Pad) => pad.tab === "bill" && pad.mode === "cash";

/** The bill of the whole tape, or on the GST tab of the amount typed. */
export function billOf({ tab, entry, tape, terms }: Pad) {
  const subtotal = tab === "gst" ? toNum(entry) : tape.reduce((sum, line) => sum + line.amount, 0);
  return calcBill({ subtotal, ...terms });
}

/** The pad after a key. Where "action" copies the total, the pad stays as it is. */
export function press(pad: Pad, key: PadKey): Pad {
  const isCash = takesCash(pad);
  if (key === "add") return isCash ? { ...pad, mode: "items", entry: "" } : commit(pad);
  if (key === "action") return isCash ? { ...nextLine(pad), mode: "items", tape: [], cash: "" } : pad;
  return isCash ? { ...pad, cash: typed(pad.cash, key) } : { ...pad, entry: typed(pad.entry, key) };
}

function typed(text: string, key: Exclude<PadKey, "add" | "action">): string {
  if (key === "clear") return "";
  if (key === "back") return text.slice(0, -1);
  if (key === ".") return text.includes(".") ? text : `${text || "0"}.`;
  if (text.length + key.length > LONGEST) return text;
  return key === "00" && text === "0" ? "00" : text + key;
}

function commit(pad: Pad): Pad {
  if (pad.tab === "gst") {
    const { subtotal } = billOf(pad);
    return subtotal > 0 ? { ...withLine(pad, { kind: "gst", amount: subtotal }), entry: "" } : pad;
  }
  const figure = pad.step === "qty" && pad.entry === "" ? 1 : toNum(pad.entry);
  if (figure <= 0) return pad;
  if (pad.step === "qty") return { ...pad, step: "rate", qty: figure, entry: "" };
  const line = pad.step === "rate" ? { amount: lineAmount(pad.qty, figure), qty: pad.qty, rate: figure } : {};
  return nextLine(withLine(pad, { kind: "item", amount: figure, ...line }));
}

function withLine(pad: Pad, line: Omit<TapeLine, "id">): Pad {
  const id = pad.linesMade + 1;
  return { ...pad, linesMade: id, tape: [{ id, ...line }, ...pad.tape] };
}

const nextLine = (pad: Pad): Pad => ({ ...pad, entry: "", step: pad.step === "amount" ? "amount" : "qty" });

/** Switches quantity × rate on or off; the line begins anew. */
export const switchQtyRate = (pad: Pad): Pad => ({ ...pad, entry: "", step: pad.step === "amount" ? "qty" : "amount" });

/** From now on the keys type the cash received. */
export const askForCash = (pad: Pad): Pad => ({ ...pad, mode: "cash", cash: "" });

/** The pad without one line of its tape. */
export const removeLine = (pad: Pad, { id }: TapeLine): Pad => ({
  ...pad,
  tape: pad.tape.filter((line) => line.id !== id),
});

/** Takes a line off the tape and puts its amount back on the keys, on the tab that it came from. */
export const recall = (pad: Pad, line: TapeLine): Pad => ({
  ...nextLine(removeLine(pad, line)),
  tab: line.kind === "gst" ? "gst" : "bill",
  mode: "items",
  entry: String(line.amount),
});
