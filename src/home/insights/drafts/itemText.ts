/** An item as the assistant wrote it down. */
export interface WrittenItem {
  name: string;
  qty: number;
  rate?: number;
}

const MOST_ITEMS = 30;

const NUMBER = String.raw`(\d+(?:\.\d+)?)`;
const UNIT = String.raw`\s*(?:pcs?|pieces?|nos?|box|boxes|bags?|kg|ltr|l|packets?|pkt)`;
const RATE = String.raw`\s*@\s*(?:(?:rs\.?|₹)\s*)?${NUMBER}`;
const QUANTITY = `${NUMBER}(?:${UNIT})?(?:${RATE})?$`;
/** "Noodles x 10 pcs @ 12" */
const WITH_SIGN = new RegExp(String.raw`^(.+?)\s*(?:x|×|\*|qty)\s*${QUANTITY}`, "i");
/** "Biscuit G 20 5": the last number is the quantity. */
const WITHOUT_SIGN = new RegExp(String.raw`^([^@]*[^\s@])\s+${QUANTITY}`, "i");

/** Reads a list such as "Noodles x 10 @ 12; Sugar 5 kg; Tea". */
export function parseItemText(text: string): WrittenItem[] {
  return text
    .split(/[;\r\n]/)
    .map((piece) => piece.trim())
    .filter(Boolean)
    .slice(0, MOST_ITEMS)
    .map(parseItem)
    .filter(({ name, qty }) => name && qty > 0);
}

function parseItem(piece: string): WrittenItem {
  const [, name, qty, rate] = WITH_SIGN.exec(piece) ?? WITHOUT_SIGN.exec(piece) ?? [];
  if (!name) return { name: piece.split("@")[0].trim(), qty: 1 };
  return { name: name.trim(), qty: Number(qty), ...(rate && { rate: Number(rate) }) };
}
