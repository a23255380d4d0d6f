import { basename } from "node:path";
import type { Plugin } from "vite";

/**
 * Lists all scripts and style sheets of the build for `src/app/fetchPages.ts`. The list takes the name of that code's
 * file, which changes with every release, so that a page never reads the list of another one.
 */
export function programFiles(): Plugin {
  return {
    name: "program-files",
    apply: "build",
    enforce: "post",
    generateBundle: {
      order: "post",
      handler(_, bundle) {
        const chunks = Object.values(bundle).filter((file) => file.type === "chunk");
        const reader = chunks.find(({ moduleIds }) => moduleIds.some((id) => id.endsWith("src/app/fetchPages.ts")));
        if (!reader) throw new Error("The build has no code that fetches the pages.");
        const files = chunks.flatMap(({ fileName, viteMetadata }) => [fileName, ...(viteMetadata?.importedCss ?? [])]);
        const source = JSON.stringify(files.map((file) => basename(file)));
        this.emitFile({ type: "asset", fileName: `${reader.fileName}.json`, source });
      },
    },
  };
}
