import { createBrowserRouter, Navigate, type RouteObject, RouterProvider } from "react-router";
import { LoadingLine } from "@/shell/gates/LoadingLine";
import { App } from "./App";
import { FailedPage, NotFoundPage, PageNotLoaded } from "./FailedPage";
import { FailedProgram } from "./FailedProgram";
import { type Route, ROUTES } from "./routes";

/**
 * All pages, by the table of routes, for a program that lies in the folder `base` of its server. The code of the one in
 * the address bar is sent for at once.
 */
export function createPages(base: string) {
  const children = [...ROUTES.map(page), { path: "*", element: <NotFoundPage /> }];
  const router = createBrowserRouter([{ element: <App />, errorElement: <FailedProgram />, children }], {
    basename: base || "/",
  });
  return () => <RouterProvider router={router} />;
}

function page({ path, title, screen, to }: Route): RouteObject {
  const route = { path, caseSensitive: true, errorElement: <FailedPage /> };
  if (to) return { ...route, element: <Navigate replace to={to} /> };
  const plain = async () => {
    const { PlainPage } = await import("./PlainPage");
    return () => <PlainPage path={path} title={title} />;
  };
  const load = () =>
    (screen ?? plain)().catch((cause: unknown) => {
      throw new PageNotLoaded(path, { cause });
    });
  return { ...route, HydrateFallback: LoadingLine, lazy: async () => ({ Component: await load() }) };
}
