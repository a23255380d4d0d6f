import { storeBeforeEnd } from "@/store/useBiz";

const RELOADED = "ravelkit:reloadedFor";

const unasked = new WeakSet<Error>();

/**
 * After an update, a page that is still open asks for code that is gone from the server. Loading the page again brings
 * the new program. Once for each version, so that a damaged release cannot reload for ever; only when the server
 * answers, since without a connection the reload would leave an empty window; and only once the books are stored.
 */
export function reloadAfterUpdate(version: string) {
  window.addEventListener("vite:preloadError", ({ payload }) => void reload(version, payload));
}

/** Takes the failure of code that was only fetched ahead. It is no reason to reload over a half-typed bill. */
export function nobodyAskedFor(failure: unknown) {
  if (failure instanceof Error) unasked.add(failure);
}

async function reload(version: string, failure: Error) {
  try {
    if (sessionStorage.getItem(RELOADED) === version) return;
    sessionStorage.setItem(RELOADED, version);
    const answer = await fetch(window.location.href, { method: "HEAD", cache: "no-store" });
    if (answer.ok && !unasked.delete(failure) && (await storeBeforeEnd())) window.location.reload();
    else sessionStorage.removeItem(RELOADED);
  } catch {
    // No connection, or no storage to remember the attempt in: the page itself says that it could not be opened.
    try {
      sessionStorage.removeItem(RELOADED);
    } catch {}
  }
}
