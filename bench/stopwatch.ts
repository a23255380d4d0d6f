import type { Locator, Page } from "playwright";
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { storeOf } from "../e2e/pages/shop";
import type { ShopSize } from "@/test/busyShop/busyShop";
import { watchPictures } from "./pictures";

/** What a user does. To an element that is named alone, his hand comes before it clicks. */
export type Act = Locator | (() => Promise<unknown>);

/** A page that costs nothing to draw, from which the others are opened. */
const PLAIN_PAGE = "/more";
const TURNS = 3;

/**
 * The busy shop in the morning, just unlocked, with a stopwatch. Its first save is still under way beside the page, as
 * one is for much of a busy day. What a bench changes, the next does not see.
 */
export async function openBusyShop(tools: Tools, size?: ShopSize) {
  const page = await tools.openLockedShop(size);
  await page.keyboard.press("Enter");
  await page.getByRole("navigation").first().waitFor();
  // The first page comes in, and the hand goes to the menu.
  await page.waitForTimeout(2000);
  return { page, store: await storeOf(page), ...(await stopwatch(page, tools)) };
}

/** Times what a user does on a page, always from the press to the picture that answers it, and collects the rows. */
export async function stopwatch(page: Page, { median }: Pick<Tools, "median">) {
  const pictures = await watchPictures(page);
  const rows: Row[] = [];
  const add = (what: string, value: number, unit = "ms") => void rows.push({ what, value, unit });

  /** Moves the mouse to what will be clicked. What the page shows for that is no part of the answer. */
  async function getReady(act: Act) {
    if (typeof act === "function") return act;
    await act.hover();
    await page.waitForTimeout(100);
    return () => act.click();
  }

  /** Until the next picture, or until the one in which `shows` stands. */
  async function answer(act: Act, shows?: Locator): Promise<number> {
    const press = await getReady(act);
    await pictures.evaluate((watch) => watch.forget());
    await press();
    if (!shows) return pictures.evaluate((watch) => watch.longestWait());
    // Looking for an element takes the page's time, so that begins when it should long be there.
    await page.waitForTimeout(400);
    await shows.first().waitFor();
    return shows.first().evaluate((element, watch) => watch.waitFor(element), pictures);
  }

  async function slowestKey(text: string): Promise<number> {
    let slowest = 0;
    for (const key of text) slowest = Math.max(slowest, await answer(() => page.keyboard.press(key)));
    return slowest;
  }

  /** Goes to another page of the program, which stays open. */
  const goTo = (path: string) =>
    page.evaluate((to) => {
      history.pushState(null, "", to);
      dispatchEvent(new PopStateEvent("popstate"));
    }, path);

  async function again(what: string, open: Act, shows: Locator, close: Act) {
    add(`${what}, the first time`, await answer(open, shows));
    const reopen = async () => {
      const closeIt = await getReady(close);
      await closeIt();
      await shows.first().waitFor({ state: "hidden" });
      return answer(open, shows);
    };
    add(what, await median(TURNS, reopen));
  }

  /** Each of these adds its row. */
  const time = {
    /** One press or click. Name what it `shows` where that comes later, as after a wait for the disk. */
    press: async (what: string, press: Act, shows?: Locator) => add(what, await answer(press, shows)),

    /** The slowest key of a text. Given a field, it is emptied and typed into several times; else once, at the cursor. */
    async keys(what: string, text: string, field?: Locator) {
      const anew = async () => {
        await field?.fill("");
        return slowestKey(text);
      };
      add(what, await median(field ? TURNS : 1, anew));
    },

    /** Opening a page, the first time and later. It stays open. */
    page: (what: string, path: string, shows: Locator) =>
      again(
        what,
        () => goTo(path),
        shows,
        () => goTo(PLAIN_PAGE),
      ),

    /** Opening a dialog, the first time and later. It stays open. Name what it `shows` first where a part may follow. */
    dialog: (
      what: string,
      open: Act,
      close: Act = () => page.keyboard.press("Escape"),
      shows = page.getByRole("dialog"),
    ) => again(what, open, shows, close),

    /** A press that takes the open dialog away, as saving does once the record is on the disk. */
    async closing(what: string, press: Act) {
      const dialog = await page.getByRole("dialog").last().elementHandle();
      await answer(press);
      await page.waitForFunction((element) => !element?.isConnected, dialog);
      add(what, await pictures.evaluate((watch, element) => watch.waitFor(element!), dialog));
    },

    /**
     * Turns the wheel over the middle of the window as a hurried hand does, several times, and counts the pictures that
     * came late. The longest wait is that of all turns: the save under way can hold up a single picture.
     */
    async scrolling(what: string) {
      await page.mouse.move(700, 500);
      const waits: number[] = [];
      const dropped = await median(TURNS, async () => {
        // What was pressed before has had its picture: only the scrolling counts.
        await page.waitForTimeout(500);
        const stop = await pictures.evaluateHandle((watch) => watch.gaps());
        for (let turn = 0; turn < 60; turn++) {
          await page.mouse.wheel(0, 400);
          await page.waitForTimeout(33);
        }
        const gaps = await stop.evaluate((end) => end());
        waits.push(...gaps);
        await page.evaluate(() => scrollTo(0, 0));
        // A picture is due every 16.7 ms.
        return gaps.reduce((sum, gap) => sum + Math.max(0, Math.round(gap / 16.7) - 1), 0);
      });
      // Nobody jumps back to the top as the program does here: what is pressed next does not wait for that picture.
      await page.waitForTimeout(500);
      add(`pictures dropped in 2 s of scrolling ${what} (aim: 0)`, dropped, "");
      add("longest wait for a picture meanwhile", Math.max(...waits));
    },

    /** Work that goes on beside the page, such as a save: how long it takes, and the longest that it holds the page up. */
    async work(what: string, run: () => Promise<unknown>) {
      const stop = await pictures.evaluateHandle((watch) => watch.longestTask());
      const start = performance.now();
      await run();
      const took = performance.now() - start;
      await page.waitForTimeout(50);
      add(`${what}, longest task`, await stop.evaluate((end) => end()));
      add(`${what}, until done`, took);
    },
  };

  /** After a large change: the page hands it to the vault, whose long work beside the page is timed elsewhere. */
  const pause = () => page.waitForTimeout(2000);

  return { time, rows, add, goTo, pause };
}

/** The milliseconds that a sum takes here in Node. */
export function timeOf(run: () => unknown): number {
  const start = performance.now();
  run();
  return performance.now() - start;
}
