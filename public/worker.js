// The program's worker. It opens the program while its server does not answer, from what src/platform/keepProgram.ts has
// kept, and shows notices on Android, where Chrome refuses them to a page.

/** Milliseconds after which a server counts as silent. */
const PATIENCE = 4000;

self.addEventListener("fetch", (event) => {
  const { request } = event;
  if (request.method !== "GET" || !request.url.startsWith(self.registration.scope)) return;
  // What the program's code asks of an API on the same host goes there by itself: only then can the program give it up.
  if (request.destination || isCode(request)) event.respondWith(answer(event));
});

const isCode = ({ url }) => url.startsWith(`${self.registration.scope}program/`);

async function answer({ request, clientId }) {
  const isPage = request.destination === "document";
  const name = isPage ? new URL(request.url).pathname.replace(/\/*$/, "/") : request;
  const kept = await caches.match(name, { ignoreVary: true });
  if (!kept) return clientId && request.mode !== "navigate" ? fetchFor(clientId, request) : fetch(request);
  // The names of these files change with their contents. Of all others the server has the newest.
  if (isCode(request)) return kept;
  // Left waiting, the request would hold up the next one for the same address.
  const patience = new AbortController();
  const silence = setTimeout(() => patience.abort(), PATIENCE);
  try {
    const newest = await fetch(request, { signal: patience.signal });
    return newest.status < 500 ? newest : kept;
  } catch {
    return kept;
  } finally {
    clearTimeout(silence);
  }
}

/** Gives a request up with the page that made it. Left waiting, it would hold up the same one of the page's next load. */
async function fetchFor(clientId, request) {
  const gone = new AbortController();
  const look = setInterval(async () => (await self.clients.get(clientId)) || gone.abort(), 1000);
  return fetch(request, { signal: gone.signal }).finally(() => clearInterval(look));
}

self.addEventListener("notificationclick", (event) => {
  event.notification.close();
  event.waitUntil(
    self.clients
      .matchAll({ type: "window", includeUncontrolled: true })
      .then(([page]) => (page ? page.focus() : self.clients.openWindow("./"))),
  );
});
