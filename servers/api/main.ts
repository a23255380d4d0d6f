/*
 * Starts the API with settings from the environment. A failure is printed and exits with code 1;
 * SIGINT or SIGTERM waits for `stop` before the process exits.
 */
import { readSettings, StartError } from "./settings.ts";
import { startApi } from "./startApi.ts";

try {
  const settings = readSettings(process.env);
  const { url, stop } = await startApi(settings);
  console.log(`Serving at ${url}${settings.development ? " for development: unsigned tokens are admitted" : ""}`);
  for (const signal of ["SIGINT", "SIGTERM"]) process.once(signal, () => void stop().then(() => process.exit()));
} catch (error) {
  console.error(error instanceof StartError ? `The server cannot start. ${error.message}` : error);
  process.exit(1);
}
