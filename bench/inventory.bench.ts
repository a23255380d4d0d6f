import type { JSHandle } from "playwright";
import type { Row, Tools } from "../scripts/bench.mjs";
import type { useBiz } from "@/store/useBiz";
import { answer, droppedPictures, FIND_STORE, slowestKey, watchAnswers } from "./answers";

/**
 * The list of goods with 5,000 items and 50,000 bills, in a real browser: a key in the search answers within 50 ms, and
 * no picture is dropped while the list scrolls.
 */
export async function measure({ address, openPage, median }: Tools): Promise<Row[]> {
  const page = await openPage();
  await page.setViewportSize({ width: 1366, height: 768 });
  await page.goto(address);
  const store = (await page.evaluateHandle(FIND_STORE)) as JSHandle<typeof useBiz>;
  await store.evaluate(fillShelves);
  await watchAnswers(page);
  const rows: Row[] = [];
  const add = (what: string, value: number, unit = "ms") => rows.push({ what, value, unit });

  const search = page.getByPlaceholder("Search name, SKU, barcode…");
  const openList = () => page.getByRole("link", { name: "Inventory" }).first().click();
  await openList();
  await search.waitFor();
  // The rest of the program's code is on its way, and the page has come in.
  await page.waitForTimeout(1500);
  add(
    "opening the list",
    await median(5, async () => {
      await page.getByRole("link", { name: "Home" }).first().click();
      await search.waitFor({ state: "detached" });
      return answer(page, openList);
    }),
  );

  const sort = page.getByRole("button", { name: "Change sort order" });
  for (const order of ["by recent change", "by name"]) {
    const find = async () => {
      await search.fill("");
      return slowestKey(page, "dal 49");
    };
    add(`slowest key in the search, ${order} (aim: under 50)`, await median(5, find));
    await search.fill("");
    add("another order", await answer(page, () => sort.click()));
  }
  add("pictures dropped in 2 s of scrolling (aim: 0)", await droppedPictures(page), "");
  await page.evaluate(() => window.scrollTo(0, 0));
  // Nobody ever bought it, so all bills are looked through for its last sales.
  await search.fill("Loose Poha");
  const unsold = page.getByRole("button", { name: /^Loose Poha/ });
  add("opening an item", await answer(page, () => unsold.click()));
  await page.keyboard.press("Escape");
  await page.getByRole("button", { name: "Add item", exact: true }).click();
  await page.getByLabel("Item name").focus();
  add("slowest key in the form of an item (aim: under 50)", await median(5, () => slowestKey(page, "dal 49")));
  await page.close();
  return rows;
}

/** Opens a shop with many goods and many bills. Runs in the page. */
async function fillShelves(biz: typeof useBiz) {
  const act = biz.getState();
  await act.setupPin("482019");
  await act.createBusiness({ name: "Navrangi Traders", type: "Wholesale" });
  biz.setState({
    products: Array.from({ length: 5000 }, (_, at) => ({
      id: `p_${at}`,
      kind: "product" as const,
      status: "active",
      name: at === 0 ? "Loose Poha" : `${["Toor Dal", "Basmati Rice", "Bath Soap"][at % 3]} ${at}`,
      sku: `SKU-${at}`,
      barcode: `890${1e9 + at}`,
      category: `Category ${at % 12}`,
      supplier: `Supplier ${at % 40}`,
      price: 100 + (at % 900),
      cost: 80 + (at % 700),
      stock: (at * 13) % 400,
      lowAt: 5,
      unit: "bag",
      updatedDate: new Date(1.78e12 + ((at * 7919) % 5000) * 60_000).toISOString(),
    })),
    sales: Array.from({ length: 50_000 }, (_, at) => ({
      id: `sale_${at}`,
      date: "2026-07-17",
      time: "11:30",
      customer: `Party ${at % 3000}`,
      amount: 2100,
      cost: 1800,
      mode: "cash",
      lines: [1, 2, 3].map((line) => {
        const item = 1 + ((at * line) % 4999);
        return { productId: `p_${item}`, name: `Item ${item}`, qty: line, price: 100, cost: 80 };
      }),
    })),
  });
}
