import { createBrowserRouter, Navigate, type RouteObject } from "react-router";
import { App } from "./App";
import { FailedPage, Loading, NotFoundPage, PlainPage } from "./PlainPage";
import { type Route, ROUTES } from "./routes";

/** Makes the router from the table of routes, for a program that lies in the folder `base` of its server. */
export function createRouter(base: string) {
  return createBrowserRouter(
    [{ element: <App />, children: [...ROUTES.map(page), { path: "*", element: <NotFoundPage /> }] }],
    { basename: base || "/" },
  );
}

function page({ path, title, screen, to }: Route): RouteObject {
  const route = { path, caseSensitive: true, errorElement: <FailedPage /> };
  if (to) return { ...route, element: <Navigate replace to={to} /> };
  if (!screen) return { ...route, element: <PlainPage title={title} /> };
  return { ...route, HydrateFallback: Loading, lazy: async () => ({ Component: await screen() }) };
}
