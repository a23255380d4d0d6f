// The fast part of the tests: npm run check.
import { finish, runSteps } from "./steps.mjs";

await runSteps("types", "lint", "format", "unit");
finish();
