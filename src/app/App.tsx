import { APP_NAME } from "@/base/config";
import { AppShell } from "@/shell/AppShell";
import { useEffect } from "react";
import { Navigate, Outlet, ScrollRestoration, useLocation } from "react-router";
import { canonicalPath } from "./path";
import { ROUTES } from "./routes";

/** Wraps every page: names it, and shows it inside the shell once the user may see it. */
export function App() {
  const location = useLocation();
  useEffect(fetchPages, []);
  const path = canonicalPath(location.pathname);
  if (path !== location.pathname) return <Navigate replace to={{ ...location, pathname: path }} />;

  const title =
    path === "/" ? APP_NAME : `${ROUTES.find((route) => route.path === path)?.title ?? "Not found"} · ${APP_NAME}`;
  return (
    <>
      <title>{title}</title>
      <AppShell path={path}>
        <Outlet />
      </AppShell>
      <ScrollRestoration />
    </>
  );
}

/**
 * Fetches the code of all pages while nobody waits, one after the other: each opens at once then, also without a
 * connection. Billing comes first, so that F3 opens a bill before its first letter is typed.
 */
function fetchPages() {
  const billing = ROUTES.find(({ path }) => path === "/invoices")!;
  const timer = setTimeout(async () => {
    for (const { screen } of [billing, ...ROUTES]) await screen?.().catch(() => undefined);
  }, 1500);
  return () => clearTimeout(timer);
}
