// Measures the program and prints a table: npm run bench [part of an entry's file name]
// How to write an entry: bench/README.md
import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, rmSync } from "node:fs";
import { readdir } from "node:fs/promises";
import { availableParallelism, loadavg, tmpdir } from "node:os";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { build } from "vite";
import { serve } from "./serve.mjs";

const root = fileURLToPath(new URL("..", import.meta.url));

await build({ root, logLevel: "warn" });
const server = await serve();
const shops = mkdtempSync(join(tmpdir(), "busy-shop-"));
process.once("exit", () => rmSync(shops, { recursive: true, force: true, maxRetries: 3 }));

const entries = (await readdir(`${root}bench`)).filter((file) => /\.bench\.(ts|mjs)$/.test(file));
for (const file of entries.filter((name) => name.includes(process.argv[2] ?? "")).sort()) {
  console.log(`\n${file.replace(/\.bench\.\w+$/, "")}`);
  const start = performance.now();
  // In a process of its own: clearing the memory of one entry would hold up the next, and the server with it.
  const entry = spawn(process.execPath, [`${root}scripts/benchEntry.mjs`, file, server.address, shops], {
    stdio: "inherit",
  });
  const [code] = await once(entry, "exit");
  if (code !== 0) process.exitCode = 1;
  const seconds = Math.round((performance.now() - start) / 1000);
  console.log(
    `  (measured in ${seconds} s, at a load of ${loadavg()[0].toFixed(0)} on ${availableParallelism()} cores)`,
  );
}

server.close();
