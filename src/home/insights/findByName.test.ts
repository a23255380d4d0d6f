/*
 * Checks `findByName` on short lists of names, one row for each way a query can match or fail to.
 * The last value of a row is a text where one record must be hit, and a list where the names of
 * several, or of none, must come back.
 */
import { expect, it } from "vitest";
import { findByName } from "./findByName";

it.each([
  ["ram", ["Ram Traders", "Ram Stores"], ["Ram Traders", "Ram Stores"]],
  ["ram", ["Ram Traders", "Ram"], "Ram"],
  ["raju", ["Raju", "Raju"], ["Raju", "Raju"]],
  ["Sharma Traders Delhi", ["Sharma Traders", "Verma"], "Sharma Traders"],
  ["m s patel sons", ["M/S. Patel & Sons"], "M/S. Patel & Sons"],
  ["gupta kirana", ["Gupta General Store", "Kirana King"], ["Gupta General Store", "Kirana King"]],
  ["gup sto", ["Gupta Oil", "Gupta General Store"], "Gupta General Store"],
  ["सीता", ["सुता", "सीता"], "सीता"],
  ["सीता", ["सुता"], []],
  ["mohan", ["---", "Sohan"], []],
  [" ", ["Ram"], []],
])("takes %j among %j for %j", (query, names, expected) => {
  const records = names.map((name) => ({ name }));
  const { hit, similar } = findByName(records, query);
  expect(hit?.name ?? similar).toEqual(expected);
});

it("knows a party again whose number was hidden from the assistant", () => {
  const parties = ["Sri", "Sri 98765 43210", "9800000001", "9800000002"].map((name) => ({ name }));
  // "Sri" alone is also contained in the query, so a plain search would be ambiguous here.
  expect(findByName(parties, "Sri (hidden)").hit).toBe(parties[1]);
  expect(findByName(parties, "(hidden)").hit).toBeUndefined();
});
