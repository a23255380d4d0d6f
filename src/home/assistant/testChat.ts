import { createWebsite } from "../../../servers/website/website";
import { en } from "@/language/en/en";
import { lookUp } from "@/language/lookUp";
import type { BizState } from "@/store/bizState";
import { startDevice } from "@/test/startDevice";
import { createTestPlatform } from "@/test/testPlatform";
import { TEST_PROJECT } from "@/test/testSignIn";
import { createChat } from "./chat/createChat";

const WEBSITE = "https://website.test";

/** For tests: the assistant on a device with an open business, and the stand-in of the website behind it. */
export async function openTestChat(books: Partial<BizState> = {}) {
  const { fetch: server, bot } = createWebsite({ project: TEST_PROJECT });
  bot.pause = 0;
  const platform = createTestPlatform({ server });
  const biz = await startDevice(platform);
  await biz.getState().setupPin("482019", { blank: true });
  await biz.getState().createBusiness({ name: "Navrangi Traders", owner: "Asha", type: "Wholesale" });
  biz.setState(books);

  /** What waits for the next picture; a test draws one by running it. */
  const frames: (() => void)[] = [];
  const visit = () =>
    createChat({
      biz,
      base: WEBSITE,
      t: (key) => lookUp({ en }, "en", key),
      nextFrame: (run) => frames.push(run),
      drawn: async () => {},
    });
  const chat = visit();
  const last = () => chat.store.getState().messages.at(-1)!;

  return {
    platform,
    biz,
    bot,
    chat,
    frames,
    visit,
    leave: chat.attend(),
    state: chat.store.getState,
    last,
    allow: () => chat.answerConsent(last().id, "yes"),
    requests: () => bot.received.map((body) => JSON.parse(body) as Record<string, unknown>),
  };
}
