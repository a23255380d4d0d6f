import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";
import { staticPages } from "./scripts/staticPages.ts";

export default defineConfig({
  // The program runs in any folder of any server, and inside the app shells.
  base: "./",
  // Build settings are environment variables, listed in src/base/config.ts.
  envDir: false,
  envPrefix: "NEXT_PUBLIC_",
  resolve: { alias: { "@": new URL("./src", import.meta.url).pathname } },
  plugins: [react(), tailwindcss(), staticPages()],
  // "assets" is a page of the program.
  build: { assetsDir: "program" },
});
