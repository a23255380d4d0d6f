import { expect, it } from "vitest";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { anInvoice, anItem } from "@/test/builders";
import { sellerOn } from "./sellerOn";

const shop = { ...EMPTY_BUSINESS, name: "Navrangi Traders", gstin: "27AAAPN0000A1ZU" };

it("leaves a tax invoice one after the business has left GST", () => {
  const composition = { ...shop, gstStatus: "composition" as const };
  expect(sellerOn(anInvoice(), composition).gstStatus).toBe("registered");
  expect(sellerOn(anInvoice({ items: [anItem({ gstRate: 0 })] }), composition)).toBe(composition);
});
