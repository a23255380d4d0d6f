import { expect, it } from "vitest";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { greetedName } from "./greetedName";

it("greets a member who is at work by his own name, and not by the owner's", () => {
  const business = { ...EMPTY_BUSINESS, name: "Sri Traders", owner: " Asha Navrangi" };
  const ravi = { kind: "staff" as const, staffId: "st1", name: "Ravi Kale", perms: ["home"] };
  expect(greetedName({ session: ravi, business })).toBe("Ravi");
  expect(greetedName({ session: { kind: "owner" }, business })).toBe("Asha");
  expect(greetedName({ session: { kind: "owner" }, business: { ...business, owner: "" } })).toBe("Sri");
});
