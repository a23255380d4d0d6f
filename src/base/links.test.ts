import { expect, it } from "vitest";
import { mailto, upiLink, waLink, websiteLink } from "./links";

it.each([
  ["+91 98765 43210", "919876543210"],
  ["98765-43210", "919876543210"],
  ["098765 43210", "919876543210"],
  ["९८७६५४३२१०", "919876543210"],
  ["98765432101", "98765432101"],
  ["", ""],
  ["91234 56789", "919123456789"],
  ["+65 6123 4567", "6561234567"],
  [" (+47) 412 34 567", "4741234567"],
])("opens the chat of %j", (phone, number) => {
  expect(waLink(phone, "₹500 due & late")).toBe(`https://wa.me/${number}?text=%E2%82%B9500%20due%20%26%20late`);
});

it("asks for an amount only when there is one", () => {
  const link = "upi://pay?pa=shop%40bank&pn=Sri%20Traders&cu=INR";
  expect(upiLink("shop@bank", "Sri Traders")).toBe(link);
  expect(upiLink("shop@bank", "Sri Traders", 0)).toBe(link);
  expect(upiLink("shop@bank", "Sri Traders", 250)).toBe(`${link}&am=250.00`);
});

it("writes to nobody but the address", () => {
  expect(mailto("ravi@shop.in", "Bill & slip", "Hi")).toBe("mailto:ravi@shop.in?subject=Bill%20%26%20slip&body=Hi");
  expect(mailto("ravi@shop.in?bcc=spy@evil.in", "Bill", "Hi")).toBe(
    "mailto:ravi@shop.in%3Fbcc=spy@evil.in?subject=Bill&body=Hi",
  );
});

it("leaves half an emoji out of a link, and keeps a whole one", () => {
  const text = "Om🙏🙏".slice(0, -1);
  expect([waLink("", text), upiLink("om@bank", text), mailto("om@shop.in", text, "\ude4f")]).toEqual([
    "https://wa.me/?text=Om%F0%9F%99%8F",
    "upi://pay?pa=om%40bank&pn=Om%F0%9F%99%8F&cu=INR",
    "mailto:om@shop.in?subject=Om%F0%9F%99%8F&body=",
  ]);
});

it.each([
  ["meena.example", "https://meena.example", "meena.example"],
  ["HTTP://meena.example", "HTTP://meena.example", "meena.example"],
  ["javascript:alert(1)", "https://javascript:alert(1)", "javascript:alert(1)"],
])("links the website %s", (typed, href, text) => {
  expect(websiteLink(typed)).toEqual({ href, text });
});
