import { createMemoryRouter, Outlet, RouterProvider, useLocation } from "react-router";
import { afterEach, expect, it, vi } from "vitest";
import { page } from "vitest/browser";
import { PageErrorBoundary } from "@/shell/frame/PageErrorBoundary";
import { draw } from "@/test/draw";
import { FailedPage, PageNotLoaded } from "./FailedPage";

afterEach(() => {
  vi.restoreAllMocks();
});

function Frame() {
  return (
    <PageErrorBoundary key={useLocation().pathname}>
      <Outlet />
    </PageErrorBoundary>
  );
}

const broken = { error: new Error("x".repeat(500)) as unknown };

function Bills() {
  if (broken.error) throw broken.error;
  return <p>All bills</p>;
}

it("keeps a crash inside its page, and draws the page anew the next time", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  const errorElement = <FailedPage />;
  const router = createMemoryRouter([
    {
      element: <Frame />,
      children: [
        { path: "/", element: <Bills />, errorElement },
        { path: "/stock", element: <p>All goods</p>, errorElement },
        {
          path: "/offline",
          errorElement,
          HydrateFallback: () => null,
          lazy: () => Promise.reject(new PageNotLoaded()),
        },
      ],
    },
  ]);
  draw(<RouterProvider router={router} />);

  await expect.element(page.getByText("This page crashed.")).toBeVisible();
  expect(document.querySelector("pre")?.textContent).toHaveLength(400);

  await router.navigate("/stock");
  await expect.element(page.getByText("All goods")).toBeVisible();
  broken.error = "no error object";
  await router.navigate("/");
  await expect.element(page.getByText("Unknown error")).toBeVisible();

  await router.navigate("/offline");
  await expect.element(page.getByText("This page could not be opened")).toBeVisible();
  broken.error = null;
  await router.navigate("/");
  await expect.element(page.getByText("All bills")).toBeVisible();
});
