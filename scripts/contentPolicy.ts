import { createHash } from "node:crypto";
import * as config from "../src/base/config.ts";
import { PRINT_SCRIPT } from "../src/platform/printScript.ts";

/** What the pages may load and whom they may reach. Print windows and frames written from text inherit it. */
export function contentPolicy(themeScript: string): string {
  const signIn = config.SIGN_IN_CONFIGURED
    ? ["https://identitytoolkit.googleapis.com", "https://securetoken.googleapis.com"]
    : [];
  const reachable = [
    ...origins(config.WEBSITE_BASE, config.MAKER_API_BASE, config.UPDATE_HOST, config.UPDATE_MANIFEST),
    // Live sync keeps a socket open to the maker's server.
    ...origins(config.MAKER_API_BASE).map((origin) => origin.replace(/^http/, "ws")),
    ...signIn,
    ...origins(...Object.values(config.PUBLIC_LOOKUPS)),
    config.OBJECT_STORAGE,
  ];
  const rules = {
    "default-src": ["'self'"],
    "script-src": ["'self'", "'wasm-unsafe-eval'", hash(themeScript), hash(PRINT_SCRIPT)],
    "style-src": ["'self'", "'unsafe-inline'"],
    "img-src": ["'self'", "https:", "data:", "blob:"],
    "font-src": ["'self'", "data:"],
    "media-src": ["'self'", "blob:"],
    "worker-src": ["'self'"],
    // data: and blob: reach nobody; a picture of a page is made by reading its images through them.
    "connect-src": ["'self'", "data:", "blob:", ...new Set(reachable)],
    "object-src": ["'none'"],
    "base-uri": ["'self'"],
    "form-action": ["'self'"],
  };
  return Object.entries(rules)
    .map(([rule, sources]) => `${rule} ${sources.join(" ")}`)
    .join("; ");
}

const hash = (script: string) => `'sha256-${createHash("sha256").update(script).digest("base64")}'`;

const origins = (...addresses: string[]) => addresses.filter(Boolean).map((address) => new URL(address).origin);
