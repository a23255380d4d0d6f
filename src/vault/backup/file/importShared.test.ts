import { expect, it } from "vitest";
import { aParty, aPayment } from "@/test/builders";
import { firstDevice, ownerDevice } from "@/test/cloud/devices";
import { RICE, bill, booksOf, storyCloud, syncAll } from "@/test/cloud/stories";

const cloud = await storyCloud();

it("gives no number twice after an older file, also not that of a bill which another device had not sent yet", async () => {
  const pc = await firstDevice(cloud, RICE);
  const phone = await ownerDevice(cloud, pc.bizId);
  const older = pc.state.exportPlain();
  for (const device of [pc, phone]) await bill(device, 5);
  await syncAll(pc, phone);
  await bill(phone, 10);

  expect(await pc.state.importBackup(new Blob([older]))).toEqual({ ok: true });
  await syncAll(pc, phone);
  for (const device of [pc, phone, phone]) await bill(device, 1);
  await syncAll(pc, phone);
  for (const device of [pc, phone])
    expect(booksOf(device)).toEqual({ stock: 987, bills: ["INV-0002", "INV-A0002", "INV-A0003", "INV-A0004"] });
});

it("leaves the parties alike everywhere after an older file and the newer one again", async () => {
  const named = (id: string, openingBalance: number, paid = 0) =>
    aParty({ id, name: id, openingBalance, openingPayments: paid ? [aPayment({ amount: paid })] : undefined });
  const contacts = [named("a", 100, 10), named("b", 200), named("c", 400, 40), named("d", 800)];
  const pc = await firstDevice(cloud, { contacts });
  const phone = await ownerDevice(cloud, pc.bizId);
  const older = pc.state.exportPlain();
  pc.state.mergeContacts("b", "a");
  pc.state.mergeContacts("d", "c");
  const newer = pc.state.exportPlain();
  for (const file of [older, newer]) {
    expect(await pc.state.importBackup(new Blob([file]))).toEqual({ ok: true });
    await syncAll(pc, phone);
  }
  for (const { biz, state } of [pc, phone])
    expect(state.contacts.map((party) => [party.id, biz.books.due(party)])).toEqual([
      ["b", 290],
      ["d", 1160],
    ]);
});

it("brings a party that was merged since back with its receipts, on every device", async () => {
  const paid = aParty({ id: "paid", openingBalance: 250, openingPayments: [aPayment({ amount: 100 })] });
  const other = aParty({ id: "other", name: "Gupta", phone: "9800000258", openingBalance: 300 });
  const pc = await firstDevice(cloud, { contacts: [paid, other] });
  const phone = await ownerDevice(cloud, pc.bizId);
  const older = pc.state.exportPlain();
  pc.state.mergeContacts("other", "paid");
  await syncAll(pc, phone);

  await pc.state.importBackup(new Blob([older]));
  await syncAll(pc, phone);
  for (const { biz, state } of [pc, phone])
    expect(state.contacts.map((party) => [party.id, biz.books.due(party)])).toEqual([
      ["paid", 150],
      ["other", 300],
    ]);
});
