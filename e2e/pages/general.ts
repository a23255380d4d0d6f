import type { Page } from "@playwright/test";
import { serve } from "../../scripts/serve.mjs";
import type { Route } from "../../src/app/routes";
import { test as standard } from "./app";
import { visit as visitIn } from "./tour";

export { expect } from "./app";

/** A journey in the general edition (`node scripts/build.mjs general` after a change). */
export const test = standard.extend<object, { address: string }>({
  address: [
    async ({}, provide) => {
      const server = await serve({ build: "general" });
      await provide(server.address);
      server.close();
    },
    { scope: "worker" },
  ],
});

/** Opens a page of the general edition without loading the program again. */
export const visit = (page: Page, route: Pick<Route, "path" | "to">) => visitIn(page, route, "Ravelkit");
