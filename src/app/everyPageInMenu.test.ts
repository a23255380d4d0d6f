import { expect, it } from "vitest";
import { navItems } from "@/navigation/navItems";
import { ROUTES } from "./routes";

it("leads a business of its own kind to every page but those that another page opens", () => {
  const { all } = navItems({ type: "", workshop: "general" }, null, (key) => key);
  const others = ROUTES.filter(({ path, to }) => !to && !all.some(({ href }) => href === path));
  expect(others.map(({ path }) => path).filter((path) => !path.startsWith("/settings/"))).toEqual([
    "/more",
    "/invoices/designer",
    "/receipt",
    "/privacy",
    "/terms",
    "/data-policy",
    // The distributor's program has one workshop.
    "/workshop",
  ]);
});
