import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { addDays, todayISO } from "../src/base/dates";
import { openBusyShop } from "./stopwatch";

/** 10,000 bookings, half of them still to come, and the analytics of a kitchen with all bills of the busy shop. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, store, time, rows, pause } = await openBusyShop(tools);
  const days = Array.from({ length: 400 }, (_, n) => addDays(todayISO(), n - 200));
  await store.evaluate(async (biz, dates) => {
    const appointments = Array.from({ length: 10_000 }, (_, n) => {
      const day = (n * 7) % dates.length;
      const when = { date: dates[day], time: `${10 + (n % 9)}:30`, status: day < 200 ? "done" : "upcoming" };
      return {
        id: `apt_${n}`,
        client: `Client ${n}`,
        phone: "9876543210",
        serviceName: "Facial",
        amount: 850,
        ...when,
      };
    });
    const business = { ...biz.getState().business, workshop: "restaurant" };
    // With a new session the bookings count as opened, not as made now: the journal stays empty.
    biz.setState({ appointments, business, session: { kind: "owner" } });
    await biz.getState().flushSave();
  }, days);
  await pause();
  const button = (name: string) => page.getByRole("button", { name }).first();
  const tab = (name: string) => page.getByRole("tab", { name });

  await time.page("opening the bookings (aim: under 200)", "/appointments", page.getByRole("article"));
  await time.press("billing one (aim: under 200)", button("Done + Bill"), page.getByText("Sale saved"));
  await pause();
  await time.dialog("opening the form (aim: under 200)", button("New booking"));
  await time.keys("slowest key in a name (aim: under 50)", "Noor", page.getByLabel("Client Name *"));
  await button("Close").click();
  await time.scrolling("the bookings");
  await time.press("turning to those that are done (aim: under 200)", tab("Done"));

  await time.page("opening the kitchen (aim: under 200)", "/workshop", page.getByText("No ingredients yet"));
  await time.press("opening its analytics (aim: under 200)", tab("Analytics"), page.getByText("Menu revenue"));
  return rows;
}
