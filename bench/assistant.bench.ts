/*
 * Measures the assistant against a scripted cloud: it opens the chat, asks a question that needs a
 * permission, and then types while a long reply is still coming in. `measure` makes the build,
 * starts the cloud and stops it again whatever happens, while `inTheChat` does the timing. The
 * replies come from the bot of the cloud's website, so a scripted one has to be queued before the
 * message it answers.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { makeBuild } from "../scripts/builds.mjs";
import { type Cloud, startCloud } from "../e2e/pages/cloud";
import { fillShop } from "../e2e/pages/shop";
import { stopwatch } from "./stopwatch";

/**
 * The line at 50 reads "Party 50 owes **₹50,500**". With 400 such lines the reply should outlast
 * the typing that is timed during it.
 */
const LONG_REPLY = Array.from({ length: 400 }, (_, at) => `- Party ${at} owes **₹${at},500** since last week.`).join(
  "\n",
);

/** The assistant in the busy shop, with the scripted website behind it. */
export async function measure(tools: Tools): Promise<Row[]> {
  if (!makeBuild("cloud")) throw new Error("The cloud build failed.");
  const cloud = await startCloud((await tools.openPage()).context().browser()!);
  return inTheChat(tools, cloud).finally(() => cloud.stop());
}

async function inTheChat(tools: Tools, cloud: Cloud): Promise<Row[]> {
  const { page, store } = await cloud.openShop();
  page.setDefaultTimeout(180_000);
  // The books' way into the cloud is timed elsewhere.
  await store.evaluate((biz) => biz.getState().stopCloudSync());
  await fillShop(page, store, tools.busyShop());
  const { time, rows, pause } = await stopwatch(page, tools);
  const composer = page.getByRole("textbox", { name: "Ask anything" });
  await pause();

  await time.page("opening the assistant, with its brief", "/help", page.getByRole("region", { name: "Today" }));
  await time.keys("slowest key in the composer (aim: under 50)", "kitna udhar", composer);

  // The question runs untimed up to the request for permission; the clock starts with "Allow".
  await page.getByRole("button", { name: "Who should I collect from first?" }).click();
  await page.getByRole("button", { name: "Allow", exact: true }).waitFor();
  await time.work("a question with summary and look-up", async () => {
    await page.getByRole("button", { name: "Allow", exact: true }).click();
    await page.getByRole("button", { name: /^Remind / }).waitFor();
  });

  cloud.servers.website.bot.twists.push({ reply: LONG_REPLY });
  await composer.fill("Everybody");
  await composer.press("Enter");
  // This line is the 51st of 400, so the reply has begun and most of it is still to come.
  await page.getByText("Party 50 owes").waitFor();
  await time.keys("slowest key while a reply streams (aim: under 50)", "kitna udhar", composer);
  // An enabled "New chat" counts as the end of the reply. The key times would then belong partly
  // to a quiet page, so the run fails rather than report them.
  if (await page.getByRole("button", { name: "New chat" }).isEnabled()) throw new Error("The reply ended too soon.");
  return rows;
}
