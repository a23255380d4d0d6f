import { desktopShell, phoneShell } from "./appShells";
import { programFile } from "./programFile";

/**
 * Keeps a whole release of the program in the browser, so that it also opens while its server does not answer
 * (public/worker.js). The app shells carry their files.
 */
export async function keepProgram(version: string, files: readonly string[], quietMoment: () => Promise<unknown>) {
  if (!("serviceWorker" in navigator) || phoneShell().isNativeApp || desktopShell().isDesktopApp) return;
  const root = programFile("/");
  const own = `${location.origin}${root} `;
  const release = await caches.open(own + version);
  const page = `${root}index.html`;
  if (await release.match(page)) return;
  for (const file of files) {
    await quietMoment();
    if (!(await release.match(file))) await release.add(file);
  }
  const html = await (await fetch(root)).text();
  // The server may have a newer release by now.
  if (!html.includes(firstScript())) return;
  await navigator.serviceWorker.register(`${root}worker.js`);
  // Last, since only a whole release opens. It answers at any address, from where "./" would lead elsewhere.
  const headers = { "content-type": "text/html; charset=utf-8" };
  await release.put(page, new Response(html.replaceAll('="./', `="${root}`), { headers }));
  for (const other of await caches.keys())
    if (other.startsWith(own) && other !== own + version) await caches.delete(other);
}

const firstScript = () => document.querySelector("script[src]")!.getAttribute("src")!.split("/").pop()!;
