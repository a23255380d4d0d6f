// The program's worker. It opens the program while its server does not answer, from what src/platform/keepProgram.ts has
// kept, and shows notices on Android, where Chrome refuses them to a page.

/** Milliseconds after which a server counts as silent. */
const PATIENCE = 4000;

self.addEventListener("fetch", (event) => {
  const { request } = event;
  if (request.method !== "GET" || !request.url.startsWith(self.registration.scope)) return;
  if (request.destination === "document") event.respondWith(openPage(request));
  else event.respondWith(keptFile(request).then((file) => file ?? fetch(request)));
});

const keptFile = (request) => caches.match(request, { ignoreVary: true });

/** The server's page is the newest. The kept one opens at any address, and the program finds the page that was asked for. */
async function openPage(request) {
  const kept = await keptFile(`${self.registration.scope}index.html`);
  if (!kept) return fetch(request);
  const answer = fetch(request).then((page) => (page.status < 500 ? page : kept));
  const silence = new Promise((resolve) => setTimeout(resolve, PATIENCE, kept));
  return Promise.race([answer, silence]).catch(() => kept);
}

self.addEventListener("notificationclick", (event) => {
  event.notification.close();
  event.waitUntil(
    self.clients
      .matchAll({ type: "window", includeUncontrolled: true })
      .then(([page]) => (page ? page.focus() : self.clients.openWindow("./"))),
  );
});
