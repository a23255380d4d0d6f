import type { Network } from "./platform";

export const browserNetwork: Network = {
  online: () => navigator.onLine,
  request(url, { timeout = 20_000, signal, ...options } = {}) {
    const stop = new AbortController();
    const giveUp = () => stop.abort(signal?.reason);
    if (signal?.aborted) giveUp();
    signal?.addEventListener("abort", giveUp, { once: true });
    // Left running after the first answer, since the rest of a reply can get stuck too.
    setTimeout(() => stop.abort(new DOMException("The server took too long.", "TimeoutError")), timeout);
    return fetch(url, { ...options, signal: stop.signal });
  },
};
