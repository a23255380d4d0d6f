// Builds the app and serves it on this machine: npm start, or npm start -- general (PORT chooses another port).
import { makeBuild } from "./builds.mjs";
import { serve } from "./serve.mjs";

// A browser keeps its data by address, so each edition has its own.
const EDITIONS = /** @type {const} */ ([
  { build: "standard", name: "Hatu Vesk", usualPort: 4173 },
  { build: "general", name: "Ravelkit", usualPort: 4183 },
]);

const edition = EDITIONS.find(({ build }) => build === (process.argv[2] ?? "standard"));
if (!edition) {
  console.error(`There is no edition "${process.argv[2]}". Use npm start, or npm start -- general.`);
  process.exit(1);
}
const { build, name, usualPort } = edition;
const port = Number(process.env.PORT) || usualPort;
// The port first: a second start must not rebuild the files under the one that is running.
const { address } = await serve({ port, build }).catch((error) => {
  if (error.code !== "EADDRINUSE") throw error;
  console.error(
    `Port ${port} is busy, and your data belongs to http://127.0.0.1:${port}/, so open that address if ${name} runs already, or else close the program that uses the port and start again.`,
  );
  process.exit(1);
});
console.log(`Building ${name}…`);
if (!makeBuild(build)) process.exit(1);
console.log(`\n${name} runs at ${address}\nStop it with Ctrl+C.`);
