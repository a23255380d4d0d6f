import { expect, it } from "vitest";
import { qrPrintHtml } from "./qr";

it("prints the shop's own QR picture, and nothing that hides in its address", () => {
  expect(qrPrintHtml("", "<svg/>")).toBe("<svg/>");
  expect(qrPrintHtml('x" onerror="alert(1)', "")).toBe(
    '<img src="x&quot; onerror=&quot;alert(1)" style="width:120px;height:120px;object-fit:contain">',
  );
});
