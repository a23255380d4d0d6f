import type { JSHandle, Page } from "playwright";
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { storeOf } from "../e2e/pages/shop";
import { PERSISTED_KEYS } from "@/store/records/document";
import type { Answer, Call } from "@/vault/keeper/messages";
import type { useBiz } from "@/store/useBiz";
import { stopwatch } from "./stopwatch";

const MEMBER = { email: "ravi@sri.in", pin: "224466" };

type Stopwatch = Awaited<ReturnType<typeof stopwatch>>;

/**
 * What saving takes in an hour with a bill each minute. The clock jumps from one bill to the next; only while the whole
 * business is written does it go on as ever.
 */
async function anHourOfBills(page: Page, store: JSHandle<typeof useBiz>, { add }: Pick<Stopwatch, "add">) {
  const saves = await page.evaluateHandle(() => {
    const done = { count: 0, took: 0, underWay: 0, ahead: 0 };
    const { now } = Date;
    Date.now = () => now() + done.ahead;
    const send = Worker.prototype.postMessage;
    Worker.prototype.postMessage = function (this: Worker, call: Call, ...others: never[]) {
      const start = performance.now();
      const hear = ({ data: { id } }: MessageEvent<Answer>) => {
        if (id !== call.id) return;
        this.removeEventListener("message", hear);
        done.underWay--;
        done.count++;
        done.took += performance.now() - start;
      };
      if (call.name === "save") {
        done.underWay++;
        this.addEventListener("message", hear);
      }
      send.call(this, call, ...others);
    };
    return done;
  });
  for (let bill = 0; bill < 60; bill++) {
    await store.evaluate((biz) => {
      const { invoices, addInvoice } = biz.getState();
      addInvoice({ ...invoices[0], saleId: undefined }, { mode: "credit" });
    });
    await page.waitForTimeout(1000);
    await page.waitForFunction(({ underWay }) => underWay === 0, saves);
    await saves.evaluate((done) => void (done.ahead += 59_000));
  }
  const { count, took } = await saves.evaluate((done) => done);
  const length = await page.evaluate(
    () =>
      new Promise<number>((resolve, reject) => {
        const opening = indexedDB.open("ravelkit-vault");
        opening.addEventListener("error", reject);
        opening.addEventListener("success", () => {
          const reading = opening.result.transaction("blobs").objectStore("blobs").getAll();
          reading.addEventListener("success", () => {
            opening.result.close();
            resolve(Math.max(...reading.result.map(({ v }: { v: Blob }) => v.size)));
          });
        });
      }),
  );
  add("an hour with 60 bills: whole saves", count, "");
  add("an hour with 60 bills: work of these, beside the page (aim: under 180)", took / 1000, "s");
  add("an hour with 60 bills: written by these", (count * length) / 1e6, "MB");
}

/**
 * Opening a business in the morning, and saving all of it. Aims: it opens within 3 s; the first save holds the page up
 * for 200 ms at most, a later one for 50 ms.
 */
export async function measure(tools: Tools): Promise<Row[]> {
  const all: Row[] = [];
  for (const bills of [2000, 50_000]) {
    const page = await tools.openLockedShop({ bills });
    const store = await storeOf(page);
    const { time, rows, add } = await stopwatch(page, tools);
    await time.press("unlock", () => page.keyboard.press("Enter"), page.getByRole("navigation"));

    const billAndSave = () =>
      store.evaluate(async (biz) => {
        const { invoices, addInvoice, flushSave } = biz.getState();
        addInvoice({ ...invoices[0], saleId: undefined }, { mode: "credit" });
        if (!(await flushSave())) throw new Error("The business was not saved.");
      });
    await time.work("first bill and save", billAndSave);
    await time.work("next bill and save", billAndSave);

    await anHourOfBills(page, store, { add });

    const floor = await store.evaluate((biz, keys) => {
      const text = JSON.stringify(keys.map((key) => biz.getState()[key]));
      const start = performance.now();
      JSON.parse(text);
      return { took: performance.now() - start, length: text.length };
    }, PERSISTED_KEYS);
    add("parsing its text alone, as a floor", floor.took);
    add("length of that text", floor.length / 1e6, "MB");

    await store.evaluate(async (biz, { email, pin }) => {
      const { staff, setStaffLogin, lock, staffAuth } = biz.getState();
      await setStaffLogin(staff[0].id, email, pin, ["sales"]);
      lock();
      // It waits for the last save.
      await staffAuth(email, "000000");
    }, MEMBER);
    await page.reload();
    await page.getByLabel("PIN", { exact: true }).waitFor();
    const morning = await storeOf(page);
    const signIn = () =>
      morning.evaluate(async (biz, { email, pin }) => {
        const { staffAuth, enterAsStaff } = biz.getState();
        const [found] = await staffAuth(email, pin);
        if (!(await enterAsStaff(found.bizId, found.staffId))) throw new Error("The member was not let in.");
      }, MEMBER);
    const atSignIn = await stopwatch(page, tools);
    await atSignIn.time.work("a member's sign-in", signIn);
    rows.push(...atSignIn.rows);
    all.push(...rows.map((row) => ({ ...row, what: `${bills.toLocaleString("en-IN")} bills: ${row.what}` })));
  }
  return all;
}
