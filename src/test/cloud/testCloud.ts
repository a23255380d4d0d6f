import type { Network } from "@/platform/platform";
import type { TestPlatform } from "@/test/testPlatform";
import { createTestApi } from "../../../servers/api/test/testApi.ts";

/**
 * "offline": the request never arrives. "lost": it is carried out, but no reply comes. "page": a public network answers
 * in the server's place. A number: that status instead.
 */
export type Fault = "offline" | "lost" | "page" | number;

/** One device's line to the server. A request is written "POST /api/sync/biz1/push", with its query. */
export interface Line {
  /** Every request that the device sent. */
  requests: string[];
  /** Asked before each request. It may take its time, which holds the request up. */
  fault: (request: string) => Fault | undefined | Promise<Fault | undefined>;
  /** Only the next request that matches meets this fault. */
  failNext(match: RegExp, fault?: Fault): void;
}

const ABNORMAL = 1006;

/** The real server for test devices, without a port. Make one for a test file, before any fake timers. */
export async function createTestCloud() {
  const api = await createTestApi();
  const devices = new Set<TestPlatform["test"]>();
  const underWay = new Set<Promise<unknown>>();

  const openSocket: Network["openSocket"] = (url, listener) => {
    let open = true;
    let leave = () => {};
    function close(code: number) {
      if (!open) return;
      open = false;
      leave();
      queueMicrotask(() => listener.onClose(code));
    }
    // Notices arrive in the middle of a database call, which a device must not enter.
    const send = (text: string) => queueMicrotask(() => open && listener.onMessage(text));
    api.live.admit(new URL(url)).then(
      (pass) => {
        if (!open) return;
        leave = api.live.join(pass, { send, close });
        listener.onOpen();
      },
      () => close(ABNORMAL),
    );
    return { send() {}, close };
  };

  /**
   * Leads a device's requests and sockets to this server, also after its restarts. Unless told otherwise, the device has
   * passed the account's check.
   */
  function connect({ test }: TestPlatform, ask = api.asKnown): Line {
    const planned: { match: RegExp; fault: Fault }[] = [];
    const line: Line = {
      requests: [],
      fault: () => undefined,
      failNext: (match, fault = "offline") => void planned.push({ match, fault }),
    };
    const answer = async (request: Request) => {
      const reply = ask(request);
      underWay.add(reply);
      return reply.finally(() => underWay.delete(reply));
    };
    devices.add(test);
    test.sockets = openSocket;
    test.server = async (request) => {
      const { pathname, search } = new URL(request.url);
      const name = `${request.method} ${pathname}${search}`;
      line.requests.push(name);
      const due = planned.findIndex(({ match }) => match.test(name));
      const fault = due >= 0 ? planned.splice(due, 1)[0].fault : await line.fault(name);
      if (typeof fault === "number") return Response.json({ ok: false }, { status: fault });
      if (fault === "page") return new Response("<h1>Log in to the station's network</h1>");
      if (fault === "lost") await (await answer(request)).arrayBuffer();
      if (fault || !devices.has(test)) throw new TypeError("Failed to fetch");
      return answer(request);
    };
    return line;
  }

  /** Nobody ends the devices of a test: their cycles would go on in the books of the next one. */
  async function cutOff() {
    for (const test of devices) test.setOnline(false);
    devices.clear();
    await Promise.allSettled(underWay);
  }

  return {
    ...api,
    connect,
    /** Empties the server, which the devices so far do not reach any more. */
    reset: () => cutOff().then(api.reset),
    close: () => cutOff().then(api.close),
  };
}

export type TestCloud = Awaited<ReturnType<typeof createTestCloud>>;
