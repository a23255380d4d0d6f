import { latinDigits } from "@/base/typed";

/** What may stand within one number, as in "98123 - 45670" or "27 AAPFU 0939F 1ZV": all but the signs of sums and times. */
const GAP = String.raw`(?:[^\p{L}\p{N},:;₹%+*×=@]|,(?=\d{4})){0,6}`;

/** Dates, financial years and amounts with paise: they end a number, however close they stand to it. */
const KEPT = [
  String.raw`(?<!\d[-/.]?)(?:0?[1-9]|[12]\d|3[01])[-/.](?:0?[1-9]|1[0-2])[-/.](?:20)?\d\d(?!\d|[-/.]\d)`,
  String.raw`(?<!\d[-/.]?)(?:20\d\d-\d\d(?!\d)(?:-\d\d(?!\d))?|[23]\d-[23]\d(?!\d))`,
  String.raw`(?<!\d[-/.]?)\d{1,7}\.\d\d(?!\d|\.\d)`,
].join("|");

const pattern = (...forms: string[]) => new RegExp(forms.join("|"), "giu");
const alone = (form: string) => String.raw`(?<![a-z\d])(?:${form})(?![a-z\d])`;

const SIGNS: Record<string, string> = { 0: String.raw`\d`, A: "[a-z]", X: String.raw`[a-z\d]`, Z: "z" };
const GSTIN = pattern(
  alone(String.raw`\d{2}[a-z]{5}\d{4}[a-z\d]{4}`),
  alone(Array.from("00AAAAA0000AXZX", (sign) => SIGNS[sign]).join(GAP)),
);
/** UPI ids and e-mail addresses, and the codes of bank branches. */
const ACCOUNT = pattern(String.raw`(?<![\w.+-])[\w.+-]+@[a-z]{3}[\w.-]*`, alone(String.raw`[a-z]{4}0[a-z\d]{6}`));
/** Phones and bank accounts have ten digits or more, some old accounts nine. */
const LONG_NUMBER = pattern(`(?<kept>${KEPT})`, String.raw`\+?\d(?:${GAP}(?!${KEPT})\d){9,}`, alone(String.raw`\d{9}`));
/** A mobile number and nothing longer: the sizes and codes of goods may have as many digits. */
const MOBILE = pattern(String.raw`(?<!\d${GAP})(?:\+?91${GAP}|0)?[6-9](?:${GAP}\d){9}(?!${GAP}\d)`);

/** Puts a mark in place of what a pattern finds. Digits of every script count; what stays is left as it was typed. */
function masked(text: string, found: RegExp, mark: string): string {
  let [sent, from] = ["", 0];
  for (const { 0: run, index, groups } of latinDigits(text).matchAll(found)) {
    if (groups?.kept) continue;
    sent += text.slice(from, index) + mark;
    from = index + run.length;
  }
  return sent + text.slice(from);
}

/** A typed text as it may leave the device: without GSTINs, UPI ids, and anything like a phone or account number. */
export function noPhones(text: string | undefined): string {
  const [account, gstin, number] = ["[account]", "[GSTIN]", "[number]"];
  return masked(masked(masked(text ?? "", ACCOUNT, account), GSTIN, gstin), LONG_NUMBER, number);
}

/** `noPhones` for a note that is left out when there is none. */
export const safeNote = (note: string | undefined): string | undefined => noPhones(note) || undefined;

/** The fields that hold a moment or the number of a paper: their digits reach nobody. */
const KEPT_FIELDS = new Set(["asOf", "at", "no", "ref", "latest", "batch"]);
/** Without square brackets, which would end a reply's tag about this party. */
export const HIDDEN = "(hidden)";

const hidden = (text: string, ...patterns: RegExp[]) =>
  patterns.reduce((left, found) => masked(left, found, HIDDEN), text);

/** A name without the phone number, GSTIN or UPI id that was typed into it. Sizes such as "10-12-14-16" stay. */
export const safeName = (name: string): string => hidden(name, ACCOUNT, GSTIN, LONG_NUMBER);

/** The name of an item, whose long codes stay too. */
const safeItem = (name: string): string => hidden(name, GSTIN, MOBILE);

/** A result as the JSON text that leaves the device. Restored records may hold a null where others hold nothing. */
export function textToSend(result: object): string {
  let keptList: unknown;
  return JSON.stringify(result, function (this: unknown, key, value: unknown) {
    if (KEPT_FIELDS.has(key)) keptList = value;
    else if (typeof value === "string" && this !== keptList) return (key === "item" ? safeItem : safeName)(value);
    else if (value && typeof value === "object" && !Array.isArray(value)) return withSafeKeys(value);
    return value ?? undefined;
  });
}

/** Some sums are listed by name. */
const withSafeKeys = (sums: object) =>
  Object.fromEntries(Object.entries(sums).map(([name, sum]) => [safeName(name), sum]));
