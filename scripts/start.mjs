// Builds Hatu Vesk and serves it on this machine: npm start (PORT chooses another port).
import { build } from "vite";
import { serve } from "./serve.mjs";

const port = Number(process.env.PORT) || 4173;
// The port first: a second start must not rebuild the files under the one that is running.
const { address } = await serve({ port }).catch((error) => {
  if (error.code !== "EADDRINUSE") throw error;
  console.error(
    `Port ${port} is busy, and your data belongs to http://localhost:${port}/, so open that address if Hatu Vesk runs already, or else close the program that uses the port and start again.`,
  );
  process.exit(1);
});
await build({ logLevel: "warn" });
console.log(`\nHatu Vesk runs at ${address}\nStop it with Ctrl+C.`);
