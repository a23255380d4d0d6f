import { STAFF_TEXT, type StaffKey, type StaffTexts } from "./en";

type Values = Readonly<Record<string, string | number>>;

/** Turns a key of the staff dictionary, and the values for its placeholders, into text. */
export type StaffT = (key: StaffKey, values?: Values) => string;

const SINGULAR = { days: "day", entries: "entry", people: "person", members: "member", requests: "request" };
const PLURAL = new RegExp(`\\b(${Object.keys(SINGULAR).join("|")})\\b`);

/** The translator for a language's table; without one it speaks English. */
export const translator =
  (table?: StaffTexts): StaffT =>
  (key, values) => {
    let text = isStaffKey(key) ? (table ?? STAFF_TEXT)[key] : key;
    if (!values) return text;
    // Before the values go in: a name may hold one of these words.
    if (values.n === 1 && !table) text = text.replace(PLURAL, (word) => SINGULAR[word as keyof typeof SINGULAR]);
    return text.replace(/\{(\w+)\}/g, (all, name: string) =>
      Object.hasOwn(values, name) ? String(values[name]) : all,
    );
  };

const isStaffKey = (key: string): key is StaffKey => Object.hasOwn(STAFF_TEXT, key);

/** The text of a key that is made from a record's value, or else `otherwise`. */
export const textOr = (t: StaffT, key: string, otherwise: string): string => (isStaffKey(key) ? t(key) : otherwise);

/** What a post is called. One that the owner typed stays as typed. */
export const roleLabel = (t: StaffT, post: string | undefined): string =>
  post ? textOr(t, `role_${post.toLowerCase().replace(/\s+/g, "_")}`, post) : t("role_staff");

/** What a type of leave is called. */
export const leaveTypeLabel = (t: StaffT, type: string): string => textOr(t, `lt_${type}`, type);

const STAFF_LOCALES = new Map(["en", "hi", "bn", "mr"].map((lang) => [lang, `${lang}-IN`]));

/** "2026-07" as "July 2026", in the words and script of a language. */
export function monthTitle(month: string, lang: string): string {
  const first = new Date(Number(month.slice(0, 4)), Number(month.slice(5, 7)) - 1, 1);
  return first.toLocaleDateString(STAFF_LOCALES.get(lang) ?? "en-IN", { month: "long", year: "numeric" });
}
