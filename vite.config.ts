import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";
import { programFiles } from "./scripts/programFiles.ts";
import { staticPages } from "./scripts/staticPages.ts";
import { tickerPage } from "./scripts/tickerPage.ts";

export default defineConfig({
  // The program runs in any folder of any server, and inside the app shells.
  base: "./",
  // Build settings are environment variables, listed in src/base/config.ts.
  envDir: false,
  envPrefix: "NEXT_PUBLIC_",
  // A worker is one file: the page cannot fetch ahead for it, and the connection may be gone when it wants more.
  worker: { format: "es", rolldownOptions: { output: { codeSplitting: false } } },
  resolve: { alias: { "@": new URL("./src", import.meta.url).pathname } },
  plugins: [react(), tailwindcss(), staticPages(), tickerPage(), programFiles()],
  // "assets" is a page of the program.
  build: {
    assetsDir: "program",
    // Some servers give out no ".md".
    license: { fileName: "licenses.txt" },
    // The first screen takes two files, one of which stays the same over many releases; dozens would take longer.
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            { name: "react", test: /node_modules\/(react|react-dom|scheduler)\//, priority: 2 },
            { name: "first", test: /src\/app\/main\.tsx$/, priority: 1 },
            { name: "work", test: /src\/store\/workActions\.ts$/, priority: 0 },
          ],
        },
      },
    },
  },
});
