import { expect, it } from "vitest";
import { upiLink } from "@/base/links";
import { qrPrintHtml, qrSvg } from "./qr";

it("prints the shop's own QR picture, and nothing that hides in its address", () => {
  expect(qrPrintHtml("", "<svg/>")).toBe("<svg/>");
  expect(qrPrintHtml('x" onerror="alert(1)', "")).toBe(
    '<img src="x&quot; onerror=&quot;alert(1)" style="width:120px;height:120px;object-fit:contain">',
  );
});

it("draws the payment code of a shop with a long name, and none for an id that no code can hold", () => {
  expect(qrSvg(upiLink("shop@upi", "शर्मा ".repeat(2000)))).toContain("<path");
  expect(qrSvg(upiLink("shop".repeat(1000), "Sharma"))).toBe("");
});
