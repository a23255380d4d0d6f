import { APP_NAME } from "@/base/config";
import { Navigate, Outlet, useLocation } from "react-router";
import { canonicalPath } from "./path";
import { ROUTES } from "./routes";

/** Wraps every page: the start-up gates and the frame belong here, around the outlet. */
export function App() {
  const location = useLocation();
  const path = canonicalPath(location.pathname);
  if (path !== location.pathname) return <Navigate replace to={{ ...location, pathname: path }} />;

  const title =
    path === "/" ? APP_NAME : `${ROUTES.find((route) => route.path === path)?.title ?? "Not found"} · ${APP_NAME}`;
  return (
    <>
      <title>{title}</title>
      <main className="mx-auto max-w-5xl p-4">
        <Outlet />
      </main>
    </>
  );
}
