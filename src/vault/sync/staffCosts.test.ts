/*
 * Checks that a sale made by a staff member, who sees no cost, gets the same and right cost on all
 * of the owner's devices. The stories vary the order in which sales, purchases and syncs reach the
 * server and the PC. Rice costs 40 at first, so ten sold cost 400 unless a purchase counts before
 * the sale. The helpers wait for whenStored, so that a following sync or restart finds the change
 * on disk.
 */
import { expect, it } from "vitest";
import { anItem } from "@/test/builders";
import { type CloudDevice, enterAsStaff, firstDevice, OWNER, ownerDevice, staffDevice } from "@/test/cloud/devices";
import { bill, minutesPass, RICE, storyCloud, syncAll } from "@/test/cloud/stories";

const cloud = await storyCloud();
const MEENA = { uid: "uid-meena", email: "meena@sri.in", emailVerified: true, pin: "135790", staffId: "st2" };

async function buyAt({ state }: CloudDevice, cost: number) {
  state.updateProduct("p1", { cost });
  await state.whenStored();
}

/** The PC loses power, and opens the business again. */
async function startAgain(pc: CloudDevice) {
  await pc.restart();
  await pc.state.unlock(OWNER.pin);
}

/**
 * Always ten pieces without tax, so the total is 10 * rate. The id lets a test delete the bill
 * again.
 */
async function purchase({ state }: CloudDevice, rate: number) {
  const items = [anItem({ productId: "p1", qty: 10, rate, gstRate: 0 })];
  const id = state.addPurchaseBill({ date: "2026-07-17", total: 10 * rate, items });
  await state.whenStored();
  return id;
}

it.each([
  { what: "heard of the sale first", pcHears: true },
  { what: "had bought at a new cost by then", pcHears: false },
])("gives a staff member's sale one cost on both devices of an owner whose PC $what", async ({ pcHears }) => {
  await cloud.reset();
  const pc = await firstDevice(cloud, RICE);
  const [phone, ravi] = [await ownerDevice(cloud, pc.bizId), await staffDevice(cloud)];
  await bill(ravi, 10);
  await syncAll(ravi);
  // Otherwise the PC learns of the sale only after its cost has gone to 30 and then 25.
  if (pcHears) await syncAll(pc);
  await buyAt(pc, 30);
  await buyAt(pc, 25);
  await syncAll(pc, phone);
  for (const { state } of [pc, phone]) expect(state.sales.map(({ cost }) => cost)).toEqual([400]);

  // He sends the lines as he sees them, without their cost.
  ravi.state.deleteInvoice(ravi.state.invoices[0]!.id);
  await ravi.state.whenStored();
  await syncAll(ravi, pc, phone);
  // The sale stays in the list after its invoice is deleted, and has to keep its cost there.
  for (const { state } of [pc, phone]) expect(state.sales).toMatchObject([{ cost: 400, lines: [{ cost: 40 }] }]);

  // The PC sends the lines as it has costed them, but not their sum, also to itself after a crash.
  await bill(ravi, 2);
  await syncAll(ravi, pc);
  pc.state.deleteInvoice(pc.state.invoices[0]!.id);
  await pc.state.whenStored();
  await syncAll(pc, phone);
  await startAgain(pc);
  // Newest first: two sold at the present cost of 25 make 50, and the older sale stays at 400.
  for (const { state } of [pc, phone]) expect(state.sales.map(({ cost }) => cost)).toEqual([50, 400]);
});

async function countInGrams({ state }: CloudDevice) {
  minutesPass(1);
  // The same goods in another unit: 1000 kg are 1,000,000 g, and 40 / 1000 = 0.04. A sale of 10 kg
  // costed at this price would come to 0.4.
  state.updateProduct("p1", { unit: "g", stock: 1_000_000, cost: 0.04 });
  await state.whenStored();
}

// A story decides when to call sell, which bills ten at the member's device. Only where the
// owner's purchase at 50 has been synced before the sale is the cost 500.
it.each<
  [what: string, story: (pc: CloudDevice, ravi: CloudDevice, sell: () => Promise<unknown>) => unknown, cost: number]
>([
  ["before he bought it at another price", (_, ravi, sell) => sell().then(() => purchase(ravi, 60)), 400],
  [
    "before he bought it at another price, also after a power cut in between",
    async (pc, ravi, sell) => {
      await sell();
      await syncAll(ravi, pc);
      await startAgain(pc);
      await purchase(ravi, 60);
    },
    400,
  ],
  [
    "before the owner bought it anew, and then he himself at the same PC",
    async (pc, ravi, sell) => {
      await sell();
      await purchase(pc, 50);
      pc.state.lock();
      await enterAsStaff(pc);
      await purchase(pc, 60);
      await startAgain(pc);
      await syncAll(ravi);
    },
    400,
  ],
  [
    "once the owner had bought it anew, though he has not heard of it",
    (pc, _, sell) =>
      purchase(pc, 50)
        .then(() => syncAll(pc))
        .then(sell),
    500,
  ],
  [
    "before the owner, who has heard of it, counted in grams",
    (pc, ravi, sell) =>
      sell()
        .then(() => syncAll(ravi, pc))
        .then(() => countInGrams(pc)),
    400,
  ],
  [
    "before the owner, who has not heard of it, counted in grams",
    (pc, _, sell) =>
      sell()
        .then(() => countInGrams(pc))
        .then(() => syncAll(pc)),
    400,
  ],
])("costs what a member sold as it did then: %s", async (_, story, cost) => {
  const pc = await firstDevice(cloud, { products: [{ ...RICE.products[0]!, unit: "kg" }] });
  const [phone, ravi] = [await ownerDevice(cloud, pc.bizId), await staffDevice(cloud)];
  await story(pc, ravi, () => bill(ravi, 10));
  await syncAll(ravi, pc, phone);
  // Ten were sold, so a line costs a tenth of the sale. That holds after the count in grams too,
  // as the line was sold in kilograms.
  const sold = [{ cost, lines: [{ cost: cost / 10 }] }];
  for (const { state } of [pc, phone]) expect(state.sales).toMatchObject(sold);
  // The costs must also survive being read back from what the PC has stored.
  await startAgain(pc);
  expect(pc.state.sales).toMatchObject(sold);
});

it.each([
  { when: "before", isAway: false },
  { when: "after", isAway: true },
])(
  "costs what a member sold before anybody knew its cost as the books tell now, also if it comes $when a slip in the first price",
  async ({ isAway }) => {
    // With a cost of 0 there is nothing to cost the sale by until the first purchase.
    const pc = await firstDevice(cloud, { products: [{ ...RICE.products[0]!, cost: 0 }] });
    const [phone, ravi] = [await ownerDevice(cloud, pc.bizId), await staffDevice(cloud)];
    await bill(ravi, 10);
    // If he is away, his sale reaches the server only with the sync after the slip.
    if (!isAway) await syncAll(ravi);
    minutesPass(1);
    const slip = await purchase(pc, 4000);
    await syncAll(pc, phone, ravi);
    // The slip would make the sale cost 40,000. Once it is deleted and 40 is paid, the sale has to
    // follow to 10 * 40 = 400.
    pc.state.deletePurchaseBill(slip);
    await purchase(pc, 40);
    await syncAll(pc, phone);
    for (const { state } of [pc, phone]) expect(state.sales.map(({ cost }) => cost)).toEqual([400]);
  },
);

it("costs a gram the 1000th part of the packet once a member counts in grams, who sees no cost", async () => {
  await cloud.reset();
  const pc = await firstDevice(cloud, RICE);
  const [phone, ravi] = [await ownerDevice(cloud, pc.bizId), await staffDevice(cloud)];
  // The 1000 tells how many of the new unit make up one old one. He cannot give a new cost
  // himself, so the owner's devices have to work it out: 40 / 1000 = 0.04, and 500 g cost 20.
  ravi.state.updateProduct("p1", { unit: "g", stock: 1_000_000 }, 1000);
  await ravi.state.whenStored();
  await bill(ravi, 500);
  // The PC syncs again at the end to get what the phone has sent after it.
  await syncAll(ravi, pc, phone, pc);
  for (const { state } of [pc, phone]) {
    expect(state.products).toMatchObject([{ unit: "g", cost: 0.04 }]);
    expect(state.sales).toMatchObject([{ cost: 20 }]);
  }
});

it("costs an item what a member has paid last, also at a former price, and shows his bill to no other member", async () => {
  const pc = await firstDevice(cloud, RICE);
  pc.biz.setState(({ staff }) => ({ staff: [...staff, { id: MEENA.staffId, name: "Meena", status: "active" }] }));
  await pc.state.setStaffLogin(MEENA.staffId, MEENA.email, MEENA.pin, ["sales"]);
  // Her login has to be on the server before staffDevice can bring the business onto her device.
  await syncAll(pc);
  const [ravi, meena] = [await staffDevice(cloud), await staffDevice(cloud, MEENA)];
  const bought = [60, 70, 60, 65, 60];
  for (const [at, buyer] of [ravi, pc, ravi, meena, ravi].entries()) {
    await purchase(buyer, bought[at]!);
    // Syncing after each purchase fixes their order, so that the last price paid is beyond doubt.
    await syncAll(ravi, meena, pc);
  }
  expect(pc.state.products[0]).toMatchObject({ stock: 1050, cost: 60 });
  // The price of 60 stands three times: a return to a former price is a new entry, and not taken
  // for a repetition.
  expect(pc.state.products[0].costHistory?.map(({ cost }) => cost)).toEqual(bought);

  const { products, purchaseBills, auditLogs } = meena.state;
  expect(products[0]).toMatchObject({ stock: 1050, cost: 0 });
  // Only her own purchase, 10 * 65 = 650, though the stock of 1050 includes all five.
  expect(purchaseBills.map(({ total }) => total)).toEqual([650]);
  // Entries about the others' purchases may reach her, but without a summary, so just her own is
  // left.
  const told = auditLogs.filter(({ action, summary }) => action === "purchase.create" && summary);
  expect(told.map(({ actorName }) => actorName)).toEqual(["Meena"]);
});
