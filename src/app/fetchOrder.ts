import type { Route } from "./routes";

/** The pages that have code of their own. Billing comes first, so that F3 opens a bill before its first letter is typed. */
export function fetchOrder(routes: readonly Route[], menu: readonly string[]): Route[] {
  const wanted = ["/invoices", ...menu].flatMap((href) => routes.filter(({ path }) => path === href));
  return [...new Set([...wanted, ...routes])].filter(({ screen }) => screen);
}
