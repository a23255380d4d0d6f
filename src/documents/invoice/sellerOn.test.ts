import { expect, it } from "vitest";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { anInvoice, anItem } from "@/test/builders";
import { billKind, sellerOn } from "./sellerOn";

const shop = { ...EMPTY_BUSINESS, name: "Navrangi Traders", gstin: "27AAAPN0000A1ZU" };

it("leaves a tax invoice one after the business has left GST", () => {
  const composition = { ...shop, gstStatus: "composition" as const };
  expect(sellerOn(anInvoice(), composition).gstStatus).toBe("registered");
  expect(sellerOn(anInvoice({ items: [anItem({ gstRate: 0 })] }), composition)).toBe(composition);
});

it("leaves a bill of supply one after the business charges GST again", () => {
  const bill = anInvoice({ items: [anItem({ gstRate: 0 })], gstStatus: "composition" });
  const registered = { ...shop, gstStatus: "registered" as const };
  expect(billKind(sellerOn(bill, registered))).toBe("Bill of Supply");
  expect(billKind(sellerOn({ ...bill, items: [anItem()] }, registered))).toBe("Tax Invoice");
});
