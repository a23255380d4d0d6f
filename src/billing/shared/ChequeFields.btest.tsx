import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { todayISO } from "@/base/dates";
import { draw } from "@/test/draw";
import { ChequeFields } from "./ChequeFields";

it.each([
  [todayISO(), /^Track it under Bank/],
  ["2026-05-06", /^6 May 2026 · Track it under Bank/],
  ["2099-06-05", /^5 Jun 2099 · Post-dated: /],
])("says in words which day a cheque is dated, unless it is today's: %s", async (date, hint) => {
  draw(<ChequeFields value={{ no: "004512", bank: "", date }} onChange={() => {}} />);
  await expect.element(page.getByRole("paragraph")).toHaveTextContent(hint);
});
