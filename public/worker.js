// The program's worker. It opens the program while its server does not answer, from what src/platform/keepProgram.ts has
// kept, and shows notices on Android, where Chrome refuses them to a page.
//
// Any page's console can write into the browser's cache, but this file comes from the server alone. So the build writes
// into it what belongs to its release, and out of the cache comes only what agrees with that.

/** The program's first page as it was built, the paths of all its pages, and the digest of every other file. */
const RELEASE = { id: "", page: "", pages: [], files: {} };

/** The folder in which the program lies. */
const ROOT = new URL("./", self.location.href).href;
const OWN = `${ROOT} `;

/** Milliseconds after which a server counts as silent. */
const PATIENCE = 4000;

/** Until when the server's page gives way to the kept one. */
let givesWayUntil = 0;

self.addEventListener("install", (event) => event.waitUntil(takeOver()));

/** Until its own release is whole, the former worker stays, and opens the former one. */
async function takeOver() {
  if (self.registration.active) {
    const sound = (await isWhole()) && (await Promise.all(Object.keys(RELEASE.files).map(keptFile)));
    if (!sound || sound.includes(undefined)) throw new Error("This release is not kept yet.");
  }
  await self.skipWaiting();
}

self.addEventListener("activate", (event) => event.waitUntil(forgetOthers()));

async function forgetOthers() {
  for (const name of await caches.keys())
    if (name.startsWith(OWN) && name !== OWN + RELEASE.id) await caches.delete(name);
}

self.addEventListener("fetch", (event) => {
  const { method, url, destination } = event.request;
  if (method !== "GET" || !url.startsWith(ROOT)) return;
  const name = url.slice(ROOT.length).replace(/[?#].*/, "");
  if (destination === "document") {
    if (RELEASE.pages.includes(name.replace(/\/*$/, name && "/"))) event.respondWith(answerPage(event));
  } else if (Object.hasOwn(RELEASE.files, name)) {
    // The names of code change with its contents. Of all other files the server has the newest.
    if (name.startsWith("program/")) event.respondWith(answerCode(event, name));
    else if (destination) event.respondWith(answerFile(event, name));
  }
});

/** While the server answers, its page counts, but for one that cannot run. */
async function answerPage(event) {
  const { request } = event;
  const newest = Date.now() < givesWayUntil ? undefined : await soon((signal) => fetch(request, { signal }));
  // A refusal can hold a browser check or a login, so it is shown. Whoever loads the page again gets the kept one.
  if ([403, 429].includes(newest?.status)) givesWayUntil = Date.now() + 20_000;
  if (newest && newest.status < 500 && newest.status !== 404) {
    const code = fetchCode(newest.clone());
    // A slow line then has it for the next time.
    event.waitUntil(code.catch(() => undefined));
    if (await soon(() => code)) return newest;
  }
  return (await isWhole()) ? keptPage() : (newest ?? fetch(request));
}

/** The code with which a page of another release begins: it may be missing while that is being uploaded. */
async function fetchCode(page) {
  const named = [...(await page.text()).matchAll(/="([^"]*program\/[^"]+)"/g)];
  return Promise.all(
    named
      .map(([, name]) => new URL(name, page.url).href)
      .filter((url) => url.startsWith(`${ROOT}program/`) && !Object.hasOwn(RELEASE.files, url.slice(ROOT.length)))
      .map(async (url) => {
        // What has failed may be cut off in the browser's own cache, too.
        const file = await fetch(url, { cache: givesWayUntil ? "no-cache" : "default" });
        // Many servers answer with a page in place of what they do not have.
        if (!file.ok || file.headers.get("content-type")?.includes("text/html"))
          throw new Error(`No such file: ${url}`);
        return file.blob();
      }),
  );
}

/** What comes while the server does not count as silent, if anything. */
async function soon(ask) {
  // Left waiting, the request would hold up the next one for the same address.
  const patience = new AbortController();
  let silence;
  const silent = new Promise((resolve) => {
    silence = setTimeout(() => resolve(patience.abort()), PATIENCE);
  });
  return Promise.race([ask(patience.signal), silent])
    .catch(() => undefined)
    .finally(() => clearTimeout(silence));
}

async function answerCode({ clientId }, name) {
  const kept = await keptFile(name);
  if (kept) return kept;
  // Given up with the page that asks. Left waiting, it would hold up the same request of the page's next load.
  const gone = new AbortController();
  const look = setInterval(async () => (await self.clients.get(clientId)) || gone.abort(), 1000);
  const ask = (options) => fetch(ROOT + name, { signal: gone.signal, ...options });
  return ask({ integrity: RELEASE.files[name] })
    .catch(() => ask({ cache: "reload" }))
    .finally(() => clearInterval(look));
}

async function answerFile({ request }, name) {
  const newest = await soon((signal) => fetch(request, { signal }));
  return newest?.status < 500 ? newest : ((await keptFile(name)) ?? newest ?? fetch(request));
}

const openCache = () => caches.open(OWN + RELEASE.id);

/** Whether a page finds all its code without the server. */
async function isWhole() {
  const kept = await openCache()
    .then((cache) => cache.keys())
    .catch(() => []);
  return RELEASE.page !== "" && kept.length >= Object.keys(RELEASE.files).length;
}

/** One page answers at all addresses, from where "./" would lead elsewhere. */
function keptPage() {
  const root = ROOT.replaceAll("&", "&amp;");
  return new Response(
    RELEASE.page.replaceAll('="./', () => `="${root}`),
    { headers: { "content-type": "text/html; charset=utf-8" } },
  );
}

/**
 * A file out of the cache, if its bytes are those that were built. One that a page made itself has no address, and is
 * refused for its headers. The response stays the cached one: with it the browser has kept the compiled code.
 */
async function keptFile(name) {
  try {
    const cache = await openCache();
    const file = await cache.match(ROOT + name, { ignoreVary: true });
    if (file?.url === ROOT + name && (await digest(file.clone())) === RELEASE.files[name]) return file;
    // The next page fetches it anew.
    await cache.delete(ROOT + name, { ignoreVary: true });
  } catch {
    // A browser whose storage is broken has no cache either.
  }
  return undefined;
}

async function digest(file) {
  const bytes = new Uint8Array(await crypto.subtle.digest("SHA-256", await file.arrayBuffer()));
  return `sha256-${btoa(String.fromCharCode(...bytes))}`;
}

/** A page whose code is missing or cut off asks for the kept one. More than that nobody can tell this worker. */
self.addEventListener("message", () => {
  givesWayUntil = Date.now() + 20_000;
});

self.addEventListener("notificationclick", (event) => {
  event.notification.close();
  event.waitUntil(
    self.clients
      .matchAll({ type: "window", includeUncontrolled: true })
      .then(([page]) => (page ? page.focus() : self.clients.openWindow("./"))),
  );
});
