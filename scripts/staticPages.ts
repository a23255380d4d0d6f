import type { Plugin } from "vite";
import { APP_NAME, IS_HATU, SERVER_FOLDER } from "../src/base/config.ts";
import { contentPolicy } from "./contentPolicy.ts";
import { readRoutes } from "./readRoutes.mjs";

const ICON = IS_HATU ? "/icon.svg" : "/icon-general.svg";
const INLINE_SCRIPT = /<script>([\s\S]*?)<\/script>/g;

/**
 * Writes one HTML file for each page and one for "not found", so that any plain file server answers deep links and
 * reloads. Each names the way up to the program's folder (`data-root`) and carries the content policy. The policy is
 * not there in development, whose own scripts it would refuse.
 */
export function staticPages(): Plugin[] {
  return [
    {
      name: "index-page",
      transformIndexHtml(html, { server }) {
        const named = html.replaceAll("%APP_NAME%", () => escape(APP_NAME)).replace("/icon.svg", ICON);
        // The development server answers every path with this one page.
        return server ? named.replace("<html ", '<html data-root="/" ') : named;
      },
    },
    {
      name: "static-pages",
      apply: "build",
      enforce: "post",
      generateBundle: {
        order: "post",
        async handler(_, bundle) {
          const index = bundle["index.html"];
          if (index?.type !== "asset") throw new Error("The build has no index.html.");
          const html = withPolicy(String(index.source));
          for (const { path, title } of await readRoutes()) {
            const name = path === "/" ? APP_NAME : `${title} · ${APP_NAME}`;
            const source = page(html, "../".repeat(path.split("/").filter(Boolean).length) || "./", name);
            if (path === "/") index.source = source;
            else this.emitFile({ type: "asset", fileName: `${path.slice(1)}/index.html`, source });
          }
          // Served at any depth, so that only an address from the server's root finds the program.
          const folder = `/${SERVER_FOLDER}/`.replace(/\/{2,}/g, "/");
          this.emitFile({ type: "asset", fileName: "404.html", source: page(html, folder, `Not found · ${APP_NAME}`) });
        },
      },
    },
  ];
}

function withPolicy(html: string): string {
  const scripts = [...html.matchAll(INLINE_SCRIPT)];
  if (scripts.length !== 1) throw new Error(`index.html has ${scripts.length} inline scripts; the policy admits one.`);
  const policy = contentPolicy(scripts[0][1]);
  return html.replace(
    '<meta charset="utf-8" />',
    (charset) => `${charset}\n    <meta http-equiv="Content-Security-Policy" content="${escape(policy)}" />`,
  );
}

function page(html: string, root: string, title: string): string {
  return html
    .replace("<html ", () => `<html data-root="${escape(root)}" `)
    .replace(/<title>[^<]*/, () => `<title>${escape(title)}`)
    .replace(/(src|href)="\.\//g, (_, attribute: string) => `${attribute}="${escape(root)}`);
}

const escape = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);
