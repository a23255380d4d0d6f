import { expect, it } from "vitest";
import { fetchOrder } from "./fetchOrder";

it("fetches the invoices, then the pages of the menu in its order, then the rest", () => {
  const screen = async () => () => null;
  const routes = ["/", "/opd", "/invoices", "/crm", "/bank", "/news"].map((path) => ({ path, title: "", screen }));
  const order = fetchOrder(
    [{ path: "/scan", title: "", to: "/" }, ...routes],
    ["/", "/bank", "/invoices", "/scan", "/crm"],
  );
  expect(order.map(({ path }) => path)).toEqual(["/invoices", "/", "/bank", "/crm", "/opd", "/news"]);
});
