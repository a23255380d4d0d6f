import { expect, it } from "vitest";
import { navItems } from "./navItems";
import { mayOpen } from "./routePermissions";

const name = (key: string) => key;
const staff = { kind: "staff" as const, staffId: "s1", name: "Bablu", perms: ["sales"] };
const pagesOf = (...[business, session]: Partial<Parameters<typeof navItems>>) =>
  navItems(business!, session ?? null, name).all.map(({ href }) => href);

it.each([
  ["Kirana", "/sales /lead-finder /leave/analytics", "/opd /classes /jewellery /workshop"],
  ["Clinic", "/opd /clinic /invoices", "/classes /jewellery"],
  ["School", "/classes /timetable /workshop", "/opd"],
])("offers a business of type %s %s, and not %s", (type, offered, others) => {
  const pages = pagesOf({ type, workshop: type === "School" ? "school" : undefined });
  expect(pages).toEqual(expect.arrayContaining(offered.split(" ")));
  expect(pages.filter((page) => others.split(" ").includes(page))).toEqual([]);
});

it("offers staff what they may open, and nothing about staff to an owner who works alone", () => {
  const pages = pagesOf({ type: "Kirana" }, staff);
  expect(pages.filter((page) => !mayOpen(staff, page))).toEqual([]);
  expect(pages).toEqual(expect.arrayContaining(["/inventory", "/staff"]));
  expect(pagesOf({ type: "Kirana", staffMode: "individual" }).join()).not.toMatch(/staff|leave|salary|attendance/);
});
