/*
 * Plays random stories on two devices of one owner and checks what sales and returns cost in the
 * end. While a story runs, `playStory` notes for each sale the unit and, where it was known, the
 * cost of a gram; for each purchase it notes the unit. After the last sync both devices must agree
 * exactly, and the costs must match those worked out from the notes, with `toldNow` filling in
 * what was unknown at the sale. Grams are the common measure because an item's unit changes along
 * the way.
 */
import { expect, it } from "vitest";
import { byText } from "@/base/lists";
import { anInvoice, anItem, aProduct, aSale } from "@/test/builders";
import { type CloudDevice, firstDevice, ownerDevice } from "@/test/cloud/devices";
import { minutesPass, storyCloud, syncAll } from "@/test/cloud/stories";
import { dice, firstSeed } from "@/test/dice";
import type { BizState } from "../bizState";
import { returnRows } from "./returns";
import { soldBill } from "./soldBill";

const STEPS = 60;
/**
 * A count in STORIES wins; otherwise a given SEED plays a single story, to repeat a failure, and
 * without either there are 4.
 */
const stories = Number(process.env.STORIES) || (process.env.SEED ? 1 : 4);
const GOODS = ["rice", "salt", "tea"];
/** How many grams one unit has. */
const SIZES: Record<string, number> = { g: 1, kg: 1000 };
const cloud = await storyCloud();

/** What must hold of each bill: the cost of a gram where that was known at the sale, and the unit that it was made in. */
type Noted = Map<string, { unit: string; known?: number }>;

/** The cost of a gram of these goods, as the books tell it of what was sold before anybody knew. */
function toldNow({ products, purchaseBills }: BizState, id: string, noted: Noted) {
  const item = products.find((each) => each.id === id)!;
  const bills = purchaseBills.filter(({ items }) => items[0]!.productId === id);
  // Date and id are joined so that the id decides between purchases of one day. `filter` has made
  // a new array, so sorting in place leaves the store's list alone.
  const [oldest] = bills.sort((a, b) => byText(a.date + a.id, b.date + b.id));
  // The rate counts in the unit of its bill, not in the item's present one: 30 for a kg is 0.03
  // for a gram, even if the item is now kept in g.
  if (oldest) return oldest.items[0]!.rate / SIZES[noted.get(oldest.id)!.unit]!;
  return (item.cost ?? 0) / SIZES[item.unit!]!;
}

async function playStory(seed: number) {
  const { pick, below, oneIn } = dice(seed);
  // The goods start without a cost given here, and 9000 outlasts even 60 sales of 9.
  const products = GOODS.map((id) => aProduct({ id, name: id, unit: "kg", price: 50, stock: 9000 }));
  const shop = await firstDevice(cloud, { products });
  const devices = [shop, await ownerDevice(cloud, shop.bizId)];
  const noted: Noted = new Map();
  const done: string[] = [];

  // The default is drawn anew at each call, so without an id each call may give another item.
  const itemOf = ({ state }: CloudDevice, id = pick(GOODS)) => state.products.find((item) => item.id === id)!;
  const noteSale = (device: CloudDevice, saleId: string, productId: string) => {
    const { unit = "", cost = 0 } = itemOf(device, productId);
    // A cost of 0 means unknown and leaves `known` out, which later sends the check to `toldNow`.
    // A cost of 30 per kg is noted as 0.03.
    noted.set(saleId, { unit, ...(cost > 0 && { known: cost / SIZES[unit]! }) });
  };
  /** A price per unit, now and then with a slip of the finger. */
  const aCost = ({ unit = "" }: { unit?: string }) => ((20 + below(30)) * SIZES[unit]! * pick([1, 1, 100])) / 1000;
  const undo = ({ state }: CloudDevice, wanted: string) => {
    const entries = state.auditLogs.filter(({ action, undoneAt }) => action === wanted && !undoneAt);
    if (entries.length > 0) state.undoActivity(pick(entries).id);
  };

  /** Whoever sold meanwhile would not know of a new unit. */
  async function whileAllWait({ state }: CloudDevice, change: () => void) {
    // Two rounds, since a device that syncs first can hear only in the second what the other sent
    // after it.
    await syncAll(...devices, ...devices);
    change();
    await state.whenStored();
    await syncAll(...devices);
  }

  const steps: Record<string, (device: CloudDevice) => unknown> = {
    sell(device) {
      const { id: productId, name, cost = 0 } = itemOf(device);
      const qty = 1 + below(9);
      const { id: _, ...sale } = aSale({ lines: [{ productId, name, qty, price: 50, cost }], cost: qty * cost });
      noteSale(device, device.state.addSale(sale), productId);
    },
    invoice(device) {
      const { id: productId, name } = itemOf(device);
      const items = [anItem({ productId, name, qty: 1 + below(9), rate: 50 })];
      noteSale(device, device.state.addInvoice(anInvoice({ items }), { mode: "cash" }).saleId!, productId);
    },
    takeBack({ state }) {
      const saleId = pick(state.sales)?.id;
      const bill = saleId && soldBill(state, { saleId });
      if (!bill) return;
      // Either one unit or all that is left, so a bill sees partial returns as well as complete
      // ones. If nothing can be returned any more, `addCreditNote` makes no note.
      const items = returnRows(bill).map(({ line, left }) => ({ ...line, qty: pick([1, left]) }));
      // Restocking matters here: a return that is not restocked has a cost of 0.
      state.addCreditNote({ saleId, date: "2026-07-20", items, restock: true });
    },
    buy(device) {
      const item = itemOf(device);
      const items = [anItem({ productId: item.id, qty: 10, rate: aCost(item), gstRate: 0 })];
      // The dates are drawn apart from the order of entry, so a purchase entered later can become
      // the oldest and change what earlier sales cost. Its unit is noted for `toldNow`.
      noted.set(device.state.addPurchaseBill({ date: `2026-07-1${below(5)}`, total: 0, items }), { unit: item.unit! });
    },
    deletePurchase: ({ state }) => state.deletePurchaseBill(pick(state.purchaseBills)?.id ?? ""),
    undoPurchase: (device) => undo(device, "purchase.create"),
    typeCost(device) {
      const item = itemOf(device);
      // A 0 makes the cost unknown again for the sales that follow.
      device.state.updateProduct(item.id, { cost: pick([0, aCost(item)]) });
    },
    importCosts({ state }) {
      const update = state.products.map((item) => ({ id: item.id, patch: { cost: aCost(item) } }));
      const none = { add: [], update: [] };
      state.importBatch({ label: "", products: { add: [], update }, contacts: none, suppliers: none, sales: [] });
    },
    undoImport: (device) => whileAllWait(device, () => undo(device, "data.import")),
    deleteBill({ state }) {
      const { id } = pick(state.invoices) ?? {};
      // The second argument varies, so that invoices are deleted in both ways that the store
      // offers.
      if (id) state.deleteInvoice(id, oneIn(2));
    },
    deleteReturn: ({ state }) => state.deleteCreditNote(pick(state.creditNotes)?.id ?? ""),
    sync: () => syncAll(...devices),
    otherUnit: (device) =>
      whileAllWait(device, () => {
        const { id, unit = "", stock, cost = 0 } = itemOf(device);
        const to = unit === "kg" ? "g" : "kg";
        // From kg to g this is 1000 / 1 = 1000: a stock of 9000 becomes 9000000 and a cost of 30
        // becomes 0.03. Unit, stock and cost must change in one update, or the cost of a gram
        // would shift.
        const by = SIZES[unit]! / SIZES[to]!;
        device.state.updateProduct(id, { unit: to, stock: stock * by, cost: cost / by });
      }),
  };

  for (let step = 0; step < STEPS; step++) {
    minutesPass(1);
    // Naming `sell` and `invoice` once more doubles their chance, so that the other steps have
    // bills to work on.
    const [device, what] = [pick(devices), pick([...Object.keys(steps), "sell", "invoice"])];
    done.push(`${devices.indexOf(device)} ${what}`);
    await steps[what]!(device);
    await device.state.whenStored();
  }
  await syncAll(...devices, ...devices);
  return { devices, noted, done };
}

it.each(Array.from({ length: stories }, (_, more) => firstSeed() + more))(
  "costs what was sold before its cost was known as the books tell now, on both of the owner's devices (%i)",
  async (seed) => {
    const { devices, noted, done } = await playStory(seed);
    // Keyed by id, because the order of the lists is not what is compared.
    const found = devices.map(({ state }) => ({
      sales: Object.fromEntries(state.sales.map(({ id, lines = [], cost }) => [id, [lines[0]!.cost, cost]])),
      returns: Object.fromEntries(state.creditNotes.map(({ id, cost }) => [id, cost])),
    }));
    const story = `SEED=${seed}: ${done.join(", ")}`;
    expect(found[1], story).toEqual(found[0]);

    // Whoever changed a unit knew of all other work.
    for (const { state } of devices) expect(state.syncNote?.text ?? "", story).not.toContain("Count its stock");

    const { state } = devices[0]!;
    // With a precision of 1, a difference below 0.05 passes, which leaves room for rounded
    // amounts.
    const close = (cost: number) => expect.closeTo(cost, 1);
    const each = new Map(
      state.sales.map(({ id, lines: [line] = [] }) => {
        const { unit, known } = noted.get(id)!;
        // A cost known at the sale stays, whatever is bought later; only the others follow the
        // books. The result is per unit of the sale: 0.03 a gram gives 30 for a sale in kg, and 3
        // kg must cost 90.
        return [id, (known ?? toldNow(state, line!.productId!, noted)) * SIZES[unit]!];
      }),
    );
    // `each` covers only sales that still exist, so a return whose sale was deleted needs just
    // some number as its cost.
    expect(found[0], story).toEqual({
      sales: Object.fromEntries(
        state.sales.map(({ id, lines: [line] = [] }) => [id, [close(each.get(id)!), close(each.get(id)! * line!.qty)]]),
      ),
      returns: Object.fromEntries(
        state.creditNotes.map(({ id, saleId = "", items: [item] }) => [
          id,
          each.has(saleId) ? close(each.get(saleId)! * item!.qty) : expect.any(Number),
        ]),
      ),
    });
  },
);
