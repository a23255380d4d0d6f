import { createBrowserRouter, Navigate, type RouteObject } from "react-router";
import { LoadingLine } from "@/shell/gates/LoadingLine";
import { App } from "./App";
import { FailedPage, FailedProgram, NotFoundPage, PageNotLoaded } from "./FailedPage";
import { type Route, ROUTES } from "./routes";

/** Makes the router from the table of routes, for a program that lies in the folder `base` of its server. */
export function createRouter(base: string) {
  return createBrowserRouter(
    [
      {
        element: <App />,
        errorElement: <FailedProgram />,
        children: [...ROUTES.map(page), { path: "*", element: <NotFoundPage /> }],
      },
    ],
    { basename: base || "/" },
  );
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
