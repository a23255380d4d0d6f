// Everything that must hold before a change is merged: npm test.
import { prepareMachine } from "./prepareMachine.mjs";
import { finish, runSteps } from "./steps.mjs";

const problem = prepareMachine();
if (problem) {
  console.error(problem);
  process.exit(1);
}
await runSteps("types", "lint", "format", "build", "emulator", "unit");
await runSteps("browser");
await runSteps("journeys");
finish();
