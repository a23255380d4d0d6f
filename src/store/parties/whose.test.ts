import { expect, it } from "vitest";
import { aParty } from "@/test/builders";
import { createBooks } from "../books/createBooks";
import { EMPTY_STATE } from "../records/document";
import type { Named } from "./matching";
import { markOf, phoneOf } from "./whose";

const contacts = [
  aParty({ id: "a", name: "Gupta", phone: "9800000001", address: "Agra" }),
  aParty({ id: "b", name: "gupta ", phone: "", address: "Station Road" }),
  aParty({ id: "c", name: "Sharma Exports", phone: "9800000003" }),
];
const books = createBooks(() => ({ ...EMPTY_STATE, contacts }));

it.each<[Named, phone: string, mark: string]>([
  // He has a new number since, which another one's old bill may show.
  [{ custId: "a", customer: "Gupta", custPhone: "9800000009" }, "9800000001", "9800000001"],
  [{ custId: "b", customer: "Gupta", custPhone: "9800000001" }, "9800000001", "Station Road"],
  [{ custId: "c", customer: "Sharma Exports" }, "9800000003", ""],
  [{ custId: "c", customer: "Gupta" }, "9800000003", "9800000003"],
  [{ custId: "gone", customer: "Gupta", custPhone: "9800000007" }, "9800000007", "9800000007"],
  [{ customer: "Ramesh", custPhone: "9800000008" }, "9800000008", ""],
])("reaches the buyer of %o at %j, and tells him from others of the name by %j", (record, phone, mark) => {
  expect([phoneOf(books, record), markOf(books, record)]).toEqual([phone, mark]);
});
