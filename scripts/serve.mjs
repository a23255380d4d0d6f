import { createReadStream } from "node:fs";
import { readFile, stat } from "node:fs/promises";
import { createServer } from "node:http";
import { extname, join } from "node:path";
import { folderOf } from "./builds.mjs";

const TYPES = {
  ".css": "text/css; charset=utf-8",
  ".html": "text/html; charset=utf-8",
  ".ico": "image/x-icon",
  ".jpg": "image/jpeg",
  ".js": "text/javascript; charset=utf-8",
  ".json": "application/json; charset=utf-8",
  ".png": "image/png",
  ".svg": "image/svg+xml",
  ".txt": "text/plain; charset=utf-8",
  ".wasm": "application/wasm",
  ".webmanifest": "application/manifest+json",
  ".woff2": "font/woff2",
};

/**
 * Serves the built program as any plain file server does: a folder by its index.html, everything else by 404.html.
 * Port 0 takes a free one.
 * @param {object} [options]
 * @param {number} [options.port]
 * @param {string} [options.folder] where the program lies on the server, "/" or "/shop/"
 * @param {import("./builds.mjs").Build} [options.build]
 * @param {string} [options.dist] the folder with the built program, where it is not the build's own
 * @param {Record<string, string>} [options.hosts] for each host that the build only pretends, the one that answers
 */
export async function serve({ port = 0, folder = "/", build = "standard", dist = folderOf(build), hosts = {} } = {}) {
  const site = { folder, dist, hosts };
  const server = createServer((request, response) => {
    answer(request, response, site).catch(() =>
      response.headersSent ? response.destroy() : response.writeHead(500).end(),
    );
  });
  await new Promise((resolve, reject) => {
    server.once("error", reject).listen(port, "127.0.0.1", () => resolve(undefined));
  });
  const at = server.address();
  const address = `http://127.0.0.1:${typeof at === "object" && at ? at.port : port}${folder}`;
  return { address, close: () => (server.closeAllConnections(), server.close()) };
}

async function answer(request, response, { folder, dist, hosts }) {
  if (request.method !== "GET" && request.method !== "HEAD") return response.writeHead(405).end();
  const { host = "" } = request.headers;
  if (/^localhost(:\d+)?$/.test(host)) {
    // No Chromium promises to keep the books of a site called localhost.
    const own = `http://${host.replace("localhost", "127.0.0.1")}`;
    return response.writeHead(302, { location: own + request.url }).end();
  }
  const { pathname, search } = new URL(request.url, "http://localhost");
  const file = pathname.startsWith(folder) ? await find(dist, pathname.slice(folder.length)) : null;
  if (file === "folder") {
    // One slash in front only: two would name another server.
    return response.writeHead(301, { location: `${pathname.replace(/^\/+/, "/")}/${search}` }).end();
  }
  const path = file ?? join(dist, "404.html");
  response.writeHead(file ? 200 : 404, {
    "content-type": TYPES[extname(path)] ?? "application/octet-stream",
    // The names of these files change with their contents.
    "cache-control": path.startsWith(join(dist, "program")) ? "public, max-age=31536000, immutable" : "no-cache",
    "x-content-type-options": "nosniff",
  });
  if (request.method === "HEAD") return response.end();
  const led = Object.entries(hosts);
  if (led.length > 0 && [".html", ".js"].includes(extname(path))) {
    const text = await readFile(path, "utf8");
    return response.end(led.reduce((sofar, [pretended, real]) => sofar.replaceAll(pretended, real), text));
  }
  createReadStream(path)
    .on("error", () => response.destroy())
    .pipe(response);
}

/** The file for a path, "folder" when only the closing slash is missing, or null. */
async function find(dist, path) {
  let plain;
  try {
    plain = decodeURIComponent(path);
  } catch {
    return null;
  }
  if (plain.split(/[\\/]/).includes("..") || plain.includes("\0")) return null;
  const file = join(dist, plain);
  const found = await stat(file).catch(() => null);
  if (found?.isFile()) return file;
  const index = join(file, "index.html");
  if (!found?.isDirectory() || !(await stat(index).catch(() => null))) return null;
  return plain === "" || plain.endsWith("/") ? index : "folder";
}
