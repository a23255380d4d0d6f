import type { Network } from "./platform";

export const browserNetwork: Network = {
  online: () => navigator.onLine,

  async request(url, { timeout = 20_000, untilSilent, signal, ...options } = {}) {
    const stop = new AbortController();
    const giveUp = () => stop.abort(signal?.reason);
    if (signal?.aborted) giveUp();
    signal?.addEventListener("abort", giveUp, { once: true });
    let timer: ReturnType<typeof setTimeout> | undefined;
    const wait = () => {
      clearTimeout(timer);
      timer = setTimeout(() => stop.abort(new DOMException("The server took too long.", "TimeoutError")), timeout);
    };
    // Left running after the first answer, since the rest of a reply can get stuck too.
    wait();
    const response = await fetch(url, { ...options, signal: stop.signal });
    if (!untilSilent || !response.ok || !response.body) return response;
    wait();
    const heard = new TransformStream({
      transform(piece, reader) {
        wait();
        reader.enqueue(piece);
      },
    });
    return new Response(response.body.pipeThrough(heard), response);
  },

  openSocket(url, { onOpen, onMessage, onClose }) {
    const socket = new WebSocket(url);
    socket.addEventListener("open", () => onOpen());
    socket.addEventListener("message", ({ data }) => typeof data === "string" && onMessage(data));
    socket.addEventListener("close", ({ code }) => onClose(code));
    return {
      send(text) {
        if (socket.readyState === WebSocket.OPEN) socket.send(text);
      },
      close: (code) => socket.close(code),
    };
  },
};
