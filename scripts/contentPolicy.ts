import { createHash } from "node:crypto";
import * as config from "../src/base/config.ts";
import { PRINT_SCRIPT } from "../src/platform/printScript.ts";

/** What the pages may load and whom they may reach. Print windows and frames written from text inherit it. */
export function contentPolicy(themeScript: string): string {
  const signIn = signInSources();
  const reachable = [
    ...origins(config.WEBSITE_BASE, config.MAKER_API_BASE, config.UPDATE_HOST, config.UPDATE_MANIFEST),
    // Live sync keeps a socket open to the maker's server.
    ...origins(config.MAKER_API_BASE).map((origin) => origin.replace(/^http/, "ws")),
    ...signIn.service,
    ...origins(...Object.values(config.PUBLIC_LOOKUPS)),
    config.OBJECT_STORAGE,
  ];
  const rules = {
    "default-src": ["'self'"],
    "script-src": ["'self'", "'wasm-unsafe-eval'", hash(themeScript), hash(PRINT_SCRIPT), ...signIn.script],
    "style-src": ["'self'", "'unsafe-inline'"],
    "img-src": ["'self'", "https:", "data:", "blob:"],
    "font-src": ["'self'", "data:"],
    "media-src": ["'self'", "blob:"],
    "worker-src": ["'self'"],
    // data: and blob: reach nobody; a picture of a page is made by reading its images through them.
    "connect-src": ["'self'", "data:", "blob:", ...new Set(reachable)],
    "frame-src": ["'self'", ...signIn.frame],
    "object-src": ["'none'"],
    "base-uri": ["'self'"],
    "form-action": ["'self'"],
  };
  return written(rules);
}

/** What the sandboxed page of the market strip may load: one host's script, which picks its own hosts for the prices. */
export function tickerPolicy(ownScript: string): string {
  const host = origins(config.MARKET_TICKER);
  return written({
    "default-src": ["https:", ...host],
    "script-src": [hash(ownScript), ...host],
    "style-src": ["'unsafe-inline'"],
    "object-src": ["'none'"],
    "base-uri": ["'none'"],
  });
}

const written = (rules: Record<string, string[]>) =>
  Object.entries(rules)
    .map(([rule, sources]) => `${rule} ${sources.join(" ")}`)
    .join("; ");

/** The sign-in service, and the script and the frame through which Google's pop-up answers. */
function signInSources(): Record<"service" | "script" | "frame", string[]> {
  if (!config.SIGN_IN_CONFIGURED) return { service: [], script: [], frame: [] };
  const script = ["https://apis.google.com"];
  const emulator = origins(config.SIGN_IN_EMULATOR);
  if (emulator.length > 0) return { service: emulator, script, frame: emulator };
  const { authDomain } = config.SIGN_IN_PROJECT;
  const service = ["https://identitytoolkit.googleapis.com", "https://securetoken.googleapis.com"];
  return { service, script, frame: origins(authDomain && `https://${authDomain}`) };
}

const hash = (script: string) => `'sha256-${createHash("sha256").update(script).digest("base64")}'`;

const origins = (...addresses: string[]) => addresses.filter(Boolean).map((address) => new URL(address).origin);
