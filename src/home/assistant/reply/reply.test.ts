import { expect, it } from "vitest";
import { en } from "@/language/en/en";
import { lookUp } from "@/language/lookUp";
import type { TextKey } from "@/language/texts";
import type { Business } from "@/store/records/business";
import { aParty, aSale } from "@/test/builders";
import { partiesWithin, reminderFor, resolveAction } from "./actions";
import { blocksOf, boldPieces } from "./blocks";
import { displayBody, parseReplyTags, withExpenseSaved } from "./tags";

const t = (key: TextKey) => lookUp({ en }, "en", key);

it("takes three actions and two drafts, each once, and shows none of the tags", () => {
  const { body, acts, drafts } = parseReplyTags(
    "Hi[[open: Bank ]][[open:bank]][[khata:bank]]\n\n[[open:home]][[open:staff]]\n[[NEED_DATA]]\n" +
      "[[expense:5|Tea]][[expense:5|Tea]][[bill:A|x]][[bill:B|y]]Bye ",
  );
  expect(body).toBe("Hi\n\nBye");
  expect(acts.map(({ kind, arg }) => `${kind} ${arg}`)).toEqual(["open Bank", "khata bank", "open home"]);
  expect(drafts).toEqual([
    { kind: "expense", arg: "5|Tea", raw: "[[expense:5|Tea]]" },
    { kind: "bill", arg: "A|x", raw: "[[bill:A|x]]" },
  ]);
});

it.each([`[[open:${"x".repeat(401)}]]`, "[[Open:home]]", "[[open:]]", "[[open:a\nb]]", "[[pay:5]]"])(
  "leaves in the text what is no tag, case %#",
  (text) => expect(parseReplyTags(text)).toEqual({ body: text, acts: [], drafts: [] }),
);

it("never shows half a tag while a reply streams", () => {
  const tags = "[[bill:Sri Traders|Sugar 5]][[NEED_DATA]]";
  const seen = tags.split("").map((_, at) => displayBody(`See [1]. ${tags.slice(0, at + 1)}`));
  expect(new Set(seen)).toEqual(new Set(["See [1]."]));
});

it("marks every copy of a booked expense, and no other", () => {
  expect(withExpenseSaved("[[expense:5|$&]] [[expense:6|Tea]] [[expense:5|$&]]", "[[expense:5|$&]]")).toBe(
    "[[saved-expense:5|$&]] [[expense:6|Tea]] [[saved-expense:5|$&]]",
  );
});

it("reads paragraphs, lists and bold words", () => {
  expect(blocksOf("## Today \n\n3. Call\n 5) Order\n- Tea\n\n• Dal\n* Oil\n**2.5** kg\n-5% only\n9. Pay")).toEqual([
    { kind: "p", lines: ["Today"] },
    { kind: "ol", lines: ["Call", "Order"] },
    { kind: "ul", lines: ["Tea", "Dal", "Oil"] },
    { kind: "p", lines: ["**2.5** kg"] },
    { kind: "p", lines: ["-5% only"] },
    { kind: "ol", lines: ["Pay"] },
  ]);
  expect(boldPieces("Pay **₹500** or ** less")).toEqual(["Pay ", "₹500", " or ** less"]);
});

const RAM = aParty({ id: "con 1", name: "Ram Traders", phone: "9800000147" });

it.each([
  ["open", "KHATA", { label: "Khata", to: "/crm?tab=khata" }],
  ["open", "constructor", undefined],
  ["khata", "ram traders", { label: "Ram Traders's khata", to: "/crm?tab=khata&party=con%201", party: RAM }],
  ["remind", "traders", { label: "Remind Ram Traders", remind: RAM }],
  ["remind", "ram", undefined],
  ["khata", "Gupta", undefined],
] as const)("makes a button of %s:%s only when it knows where to", (kind, arg, button) => {
  expect(resolveAction({ kind, arg }, [RAM, aParty({ name: "Ram Stores" })], t)).toEqual(button);
});

it.each([
  ["a salesman his own", "devu", ["crm"], ["Ram Traders"]],
  ["a clerk with the khata all, also who owes and is gone", "hema", ["crm"], ["Ram Traders", "Gupta", "Meena"]],
  ["staff without the khata none", "devu", ["home"], []],
])("offers to remind only parties whose khata is open: %s", (_who, staffId, perms, names) => {
  const contacts = [{ ...RAM, salesmanId: "devu" }, aParty({ name: "Gupta" })];
  const sales = [aSale({ custId: "gone", customer: "Meena", mode: "credit" })];
  const parties = partiesWithin({ session: { kind: "staff", staffId, name: "", perms }, contacts, sales });
  expect(parties.map(({ name }) => name)).toEqual(names);
});

it("reminds a party that owes and has a phone, and otherwise says why not", () => {
  const business = { name: "Navrangi" } as Business;
  const sales = [aSale({ customer: "Ram Traders", mode: "credit", amount: 1180.5, date: "2026-07-10" })];
  const contacts = [RAM];
  const { link } = reminderFor(RAM, { business, sales, contacts }, t, "2026-07-17") as { link: string };
  expect(decodeURIComponent(link)).toMatch(/^https:\/\/wa.me\/919800000147\?text=Namaste Ram Traders ji/);
  expect(decodeURIComponent(link)).toContain("Balance due: *₹1,180.50*\n₹1,180.50 of it is 7 days past due.");
  expect(reminderFor(RAM, { business, sales: [], contacts }, t)).toEqual({
    note: "Ram Traders has nothing due right now.",
  });
  expect(reminderFor({ ...RAM, phone: "" }, { business, sales, contacts }, t)).toEqual({
    note: "Ram Traders has no phone number saved. Add it in Khata first.",
  });
});
