import { useLayoutEffect } from "react";
import { Navigate, Outlet, ScrollRestoration, useLocation } from "react-router";
import { APP_NAME } from "@/base/config";
import { AppShell } from "@/shell/AppShell";
import { isDoor } from "@/shell/gates/gate";
import { useShownPath } from "@/shell/gates/shownPath";
import { useGate } from "@/shell/gates/useGate";
import { canonicalPath } from "./path";
import { ROUTES } from "./routes";

/** Wraps every page: names it, and shows it inside the shell once the user may see it. */
export function App() {
  const location = useLocation();
  const path = canonicalPath(location.pathname);
  useLayoutEffect(() => useShownPath.setState({ path }), [path]);
  const title = useTitle(path);
  // Not as React's own element: that one stays in the document, and leads the browser's tools to what waits out of it.
  useLayoutEffect(() => void (document.title = title), [title]);
  if (path !== location.pathname) return <Navigate replace to={{ ...location, pathname: path }} />;

  return (
    <>
      <AppShell path={path}>
        <Outlet />
      </AppShell>
      <ScrollRestoration />
    </>
  );
}

/** The name of the window. Behind the lock screen it does not tell which page waits. */
function useTitle(path: string): string {
  const isClosed = isDoor(useGate(path));
  if (isClosed || path === "/") return APP_NAME;
  return `${ROUTES.find((route) => route.path === path)?.title ?? "Not found"} · ${APP_NAME}`;
}
