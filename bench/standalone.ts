import { resolve } from "node:path";
import { build, type Rolldown } from "vite";

/** One module of the program alone, as a script that leaves what it exports in `own`. */
export async function standalone(entry: string): Promise<string> {
  const [{ output }] = (await build({
    configFile: false,
    logLevel: "error",
    resolve: { alias: { "@": resolve("src") } },
    define: { "import.meta.env": "{}", "import.meta.url": "location.href", "process.env.NODE_ENV": '"production"' },
    build: { write: false, lib: { entry, name: "own", formats: ["iife"] } },
  })) as Rolldown.RolldownOutput[];
  return output[0].code;
}
