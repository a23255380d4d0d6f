import { createBrowserPlatform } from "@/platform/browserPlatform";
import { type BizStore, createBiz } from "@/store/createBiz";
import { workerKeeper } from "@/vault/keeper/workerKeeper";

/** What the vault's bench runs within the browser. */
const PIN = "482913";

const pad = (value: number) => String(value).padStart(2, "0");

function aBill(at: number) {
  const date = `2026-${pad(1 + (at % 12))}-${pad(1 + (at % 28))}`;
  const lines = [1, 2, 3].map((line) => ({
    productId: `p_${(at * line) % 5000}`,
    name: `Toor Dal Premium ${(at * line) % 5000} 30 kg`,
    qty: line,
    price: 1180 + line,
    cost: 1000 + line,
    unit: "bag",
  }));
  const sale = {
    id: `sale_${at}`,
    date,
    time: "11:30",
    customer: `Sri Traders ${at % 3000}`,
    custPhone: "9800000147",
    custId: `con_${at % 3000}`,
    amount: 7090,
    cost: 6014,
    mode: "credit",
    lines,
    invoiceId: `inv_${at}`,
  };
  const items = lines.map(({ name, qty, price }) => ({
    name,
    qty,
    rate: price,
    gstRate: 18,
    hsn: "0713",
    unit: "bag",
  }));
  const invoice = {
    id: `inv_${at}`,
    no: `INV-${at}`,
    date,
    billTo: sale.customer,
    billToAddress: "14, Market Yard, Gultekdi, Pune, Maharashtra 411037",
    billToGstin: "27AAPFU0939F1ZV",
    items,
    taxType: "cgst-sgst",
    saleId: sale.id,
  };
  return { sale, invoice };
}

async function start(): Promise<BizStore> {
  const platform = createBrowserPlatform();
  const biz = createBiz(platform, { keeper: workerKeeper(platform.databases) });
  await biz.getState().checkVault();
  return biz;
}

/** Fills the device with one business. */
export async function fill(count: number) {
  const biz = await start();
  await biz.getState().setupPin(PIN, { name: "Sri Traders" });
  const bills = Array.from({ length: count }, (_, at) => aBill(count - at));
  biz.setState({
    // With a new session the bills count as opened, not as made now: the journal stays small.
    session: { kind: "owner" },
    sales: bills.map(({ sale }) => sale) as never,
    invoices: bills.map(({ invoice }) => invoice) as never,
    business: { ...biz.getState().business, buyersImported: "2026-01-01" },
  });
  if (!(await biz.getState().flushSave())) throw new Error("The business was not saved.");
}

/** How long a task takes, and the longest time that the page could not answer meanwhile. */
async function watch(task: () => Promise<unknown>) {
  let longest = 0;
  let last = performance.now();
  const timer = setInterval(() => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
  }, 5);
  const from = performance.now();
  await task();
  const took = performance.now() - from;
  await new Promise((resolve) => setTimeout(resolve, 50));
  clearInterval(timer);
  return { took, longest };
}

export async function measure() {
  const biz = await start();
  const sell = async (id: number) => {
    const { sale, invoice } = aBill(id);
    biz.setState((state) => ({
      sales: [sale as never, ...state.sales],
      invoices: [invoice as never, ...state.invoices],
    }));
    if (!(await biz.getState().flushSave())) throw new Error("The business was not saved.");
  };
  const opened = await watch(async () => {
    if (!(await biz.getState().unlock(PIN))) throw new Error("The business did not open.");
  });
  const first = await watch(() => sell(1_000_001));
  const next = await watch(() => sell(1_000_002));
  const { sales, invoices } = biz.getState();
  const text = JSON.stringify({ sales, invoices });
  const floor = await watch(async () => JSON.parse(text));
  return {
    "parsing its text alone, as a floor": floor.took,
    unlock: opened.took,
    "first bill and save, longest task": first.longest,
    "first bill and save, until written": first.took,
    "next bill and save, longest task": next.longest,
    "next bill and save, until written": next.took,
  };
}
