// The fast part of the tests, and what is still to be built: npm run check.
import { readRoutes } from "./readRoutes.mjs";
import { finish, runSteps } from "./steps.mjs";

await runSteps("types", "lint", "format", "unit");

const unbuilt = (await readRoutes()).filter((route) => !route.screen && !route.to);
if (unbuilt.length > 0)
  console.log(`\n${unbuilt.length} screens to build: ${unbuilt.map((route) => route.path).join(" ")}`);
finish();
