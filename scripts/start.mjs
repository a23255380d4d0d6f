// Builds Hatu Vesk and serves it on this machine: npm start (PORT chooses another port).
import { build } from "vite";
import { serve } from "./serve.mjs";

await build({ logLevel: "warn" });

const wanted = Number(process.env.PORT) || 4173;
const { address } = await serve({ port: wanted }).catch((error) => {
  if (error.code !== "EADDRINUSE") throw error;
  return serve();
});
console.log(`\nHatu Vesk runs at ${address}\nStop it with Ctrl+C.`);
