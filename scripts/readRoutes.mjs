import { fileURLToPath } from "node:url";
import { runnerImport } from "vite";

const src = fileURLToPath(new URL("../src", import.meta.url));

/**
 * The program's table of routes, read without loading any screen.
 * @returns {Promise<typeof import("../src/app/routes.ts").ROUTES>}
 */
export async function readRoutes() {
  const { module } = await runnerImport(`${src}/app/routes.ts`, {
    configFile: false,
    logLevel: "error",
    resolve: { alias: { "@": src } },
  });
  return module.ROUTES;
}
