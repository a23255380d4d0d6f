const RELOADED = "ravelkit:reloadedFor";

/**
 * After an update, a page that is still open asks for code that is gone from the server. Loading the page again brings
 * the new program. Once for each version, so that a damaged release cannot reload for ever; and only when the server
 * answers, since without a connection the reload would leave an empty window.
 */
export function reloadAfterUpdate(version: string) {
  window.addEventListener("vite:preloadError", () => void reload(version));
}

async function reload(version: string) {
  try {
    if (sessionStorage.getItem(RELOADED) === version) return;
    sessionStorage.setItem(RELOADED, version);
    const answer = await fetch(window.location.href, { method: "HEAD", cache: "no-store" });
    if (answer.ok) window.location.reload();
    else sessionStorage.removeItem(RELOADED);
  } catch {
    // No connection, or no storage to remember the attempt in: the page itself says that it could not be opened.
    try {
      sessionStorage.removeItem(RELOADED);
    } catch {}
  }
}
