/*
 * Covers finding copies of a party, joining two of them, and making parties from the buyers on
 * bills. Contacts and sales go straight into the functions; only the case that needs a party's
 * bills builds books, for their `salesOf`.
 */
import { expect, it } from "vitest";
import { aParty, aPayment, aSale } from "@/test/builders";
import { createBooks } from "../books/createBooks";
import { EMPTY_STATE } from "../records/document";
import { duplicateParties, mergeParty, newPartiesFrom } from "./merge";

it("finds parties that were entered twice, the fuller one first", () => {
  const short = aParty({ name: "SRI traders", phone: "" });
  const full = aParty({ phone: "+91 98000 00147", email: "sri@example.com" });
  const renamed = aParty({ name: "Sri & Sons" });
  const namesake = aParty({ phone: "9811111111" });
  const nameless = [aParty({ name: "", phone: "" }), aParty({ name: "", phone: "" })];
  // `short` and `full` meet by name, `full` and `renamed` by phone, so one group holds all three.
  // The nameless two have no key to be found by and stay alone.
  expect(duplicateParties([short, full, renamed, ...nameless])).toEqual([[full, renamed, short]]);
  expect(duplicateParties([full, namesake])).toEqual([]);
  // The namesake matches `short` by name, but the number of `full` in that group differs from its
  // own and keeps it out.
  expect(duplicateParties([short, full, namesake])).toEqual([[full, short]]);
});

it("takes no namesake for a copy whose bills have another phone, though that is the number of a third party", () => {
  const [ramesh, gita] = [aParty({ name: "Ramesh Devi" }), aParty({ name: "Gita Devi", phone: "9811111111" })];
  const other = aParty({ name: "Gita Devi", phone: "" });
  // Without a phone of its own, `other` is judged by the number on its bill. That differs from
  // Gita's, so the shared name does not join them.
  const sales = [aSale({ custId: other.id, customer: other.name, custPhone: ramesh.phone })];
  const contacts = [ramesh, gita, other];
  const { salesOf } = createBooks(() => ({ ...EMPTY_STATE, contacts, sales }));
  expect(duplicateParties(contacts, salesOf)).toEqual([]);
});

it("joins two copies of a party, with what is known of both", () => {
  const kept = aParty({ phone: "", tags: "udhar, north", notes: "Pays late", openingBalance: 0.1 });
  const other = aParty({
    name: "Shri Traders",
    phone: "9811111111",
    tags: "north,retail",
    notes: "Shop 4",
    openingBalance: 0.2,
    openingPayments: [aPayment({ id: "pay_1" })],
  });
  // An empty phone counts as missing and is filled from the copy, while the kept name stays.
  // Balances are added and rounded, as 0.1 + 0.2 is not exactly 0.3 in floating point.
  expect(mergeParty(kept, other)).toMatchObject({
    id: kept.id,
    name: "Sri Traders",
    phone: "9811111111",
    tags: "udhar, north, retail",
    notes: "Pays late\nShop 4",
    openingBalance: 0.3,
    openingPayments: [{ id: "pay_1" }],
  });
});

it("counts a receipt once that two devices have left with both copies", () => {
  const [both, own] = [aPayment({ id: "pay_1" }), aPayment({ id: "pay_2" })];
  const merged = mergeParty(aParty({ openingPayments: [both] }), aParty({ openingPayments: [both, own] }));
  // Receipts are matched by id, so `pay_1` is not added again.
  expect(merged.openingPayments).toEqual([both, own]);
});

it("makes one party of each buyer that is not known yet", () => {
  const found = newPartiesFrom(
    [aParty()],
    [
      aSale({ customer: "Somebody", custPhone: "9800000147" }),
      aSale({ customer: "Walk-In" }),
      aSale({ customer: " Ganesh Stores ", custPhone: "98111 11111", date: "2026-05-01" }),
      aSale({ customer: "Ganesh", custPhone: "+919811111111" }),
      aSale({ customer: "ganesh stores" }),
    ],
  );
  // The first bill has a known phone and the walk-in is skipped. The third makes the party, its
  // phone trimmed but otherwise as typed; the last two then match it by phone digits and by name.
  expect(found).toEqual([
    { name: "Ganesh Stores", phone: "98111 11111", email: "", tags: "", notes: "", createdDate: "2026-05-01" },
  ]);
});
