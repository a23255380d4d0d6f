import { expect, it } from "vitest";
import { todayISO } from "@/base/dates";
import { chequeOf } from "./cheque";

it("stores a cheque as pending, without an empty bank, and dated today when its date was emptied", () => {
  expect(chequeOf({ no: "004512", bank: " ", date: "" })).toStrictEqual({
    cheque: { no: "004512", date: todayISO(), status: "pending" },
  });
});
