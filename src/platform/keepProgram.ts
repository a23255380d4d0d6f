import { desktopShell, phoneShell } from "./appShells";
import { programFile } from "./programFile";

/**
 * Keeps a whole release of the program in the browser, so that its pages also open while its server does not answer
 * (public/worker.js). The app shells carry their files.
 */
export async function keepProgram(
  version: string,
  files: readonly string[],
  pages: readonly string[],
  quietMoment: () => Promise<unknown>,
) {
  if (!("serviceWorker" in navigator) || phoneShell().isNativeApp || desktopShell().isDesktopApp) return;
  const root = programFile("/");
  const own = `${location.origin}${root} `;
  const release = await caches.open(own + version);
  if (await release.match(root)) return;
  try {
    for (const file of files) {
      await quietMoment();
      if (!(await release.match(file))) await release.put(file, await fetchFile(file));
    }
  } catch (failure) {
    // The last free space is for the books.
    if (failure instanceof Error && failure.name === "QuotaExceededError") await caches.delete(own + version);
    throw failure;
  }
  const html = await (await fetch(root)).text();
  // The server may have a newer release by now.
  if (!html.includes(firstScript())) return;
  await navigator.serviceWorker.register(`${root}worker.js`);
  // One page answers at all addresses, from where "./" would lead elsewhere.
  const page = html.replaceAll('="./', `="${root}`);
  const headers = { "content-type": "text/html; charset=utf-8" };
  const keepPage = (path: string) =>
    release.put(programFile(path).replace(/\/*$/, "/"), new Response(page, { headers }));
  for (const path of pages) if (path !== "/") await keepPage(path);
  for (const other of await caches.keys())
    if (other.startsWith(own) && other !== own + version) await caches.delete(other);
  // Last, since it tells that no former release is left, which would open in place of this one.
  await keepPage("/");
}

/** A server may answer with a page in place of a file: one to sign in, or its own for whatever it does not have. */
async function fetchFile(file: string): Promise<Response> {
  const answer = await fetch(file);
  if (!answer.ok || answer.headers.get("content-type")?.includes("text/html")) throw new Error(`No such file: ${file}`);
  return answer;
}

const firstScript = () => document.querySelector("script[src]")!.getAttribute("src")!.split("/").pop()!;
