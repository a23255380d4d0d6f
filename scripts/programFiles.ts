import { readdirSync } from "node:fs";
import { posix } from "node:path";
import type { Plugin } from "vite";

/**
 * Lists all files of the build but its pages for `src/app/fetchPages.ts`. The list takes the name of that code's file,
 * which changes with every release, so that a page never reads the list of another one.
 */
export function programFiles(): Plugin {
  let publicFolder = "";
  return {
    name: "program-files",
    apply: "build",
    enforce: "post",
    configResolved({ publicDir }) {
      publicFolder = publicDir;
    },
    generateBundle: {
      order: "post",
      handler(_, bundle) {
        const chunks = Object.values(bundle).filter((file) => file.type === "chunk");
        const reader = chunks.find(({ moduleIds }) => moduleIds.some((id) => id.endsWith("src/app/fetchPages.ts")));
        if (!reader) throw new Error("The build has no code that fetches the pages.");
        const own = readdirSync(publicFolder, { recursive: true, encoding: "utf8" })
          .map((name) => name.replaceAll("\\", "/"))
          .filter((name) => posix.extname(name));
        const files = [...Object.keys(bundle), ...own]
          .filter((name) => !name.endsWith(".html"))
          .map((name) => posix.relative(posix.dirname(reader.fileName), name));
        this.emitFile({ type: "asset", fileName: `${reader.fileName}.json`, source: JSON.stringify(files) });
      },
    },
  };
}
