import { expect, it } from "vitest";
import type { BizStore } from "@/store/createBiz";
import { aCreditNote, anItem, aProduct, aSale } from "@/test/builders";
import { settle, startDevice } from "@/test/startDevice";
import { createTestPlatform } from "@/test/testPlatform";

const PIN = "482913";
const NEW = "771204";
const RAVI = { email: "ravi@sri.in", pin: "224466" };

/** A shop with a salesman, things he may not see, and a recovery question. */
async function openShop() {
  const platform = createTestPlatform();
  const biz = await startDevice(platform);
  const act = biz.getState();
  await act.setupPin(PIN);
  const id = await act.createBusiness({ name: "Sri Traders" });
  biz.setState({
    staff: [{ id: "st1", name: "Ravi", status: "active", salary: 18_000 }],
    products: [aProduct({ id: "p1", price: 50, cost: 40, stock: 10 })],
    sales: [aSale({ id: "s1", amount: 100, cost: 80 })],
    purchaseBills: [{ id: "pur1", date: "2026-07-17", items: [], total: 4000 }],
  });
  return { platform, biz, act, id };
}

async function enter(biz: BizStore, id: string) {
  biz.getState().lock();
  expect(await biz.getState().staffAuth(" RAVI@sri.in ", RAVI.pin)).toEqual([
    { bizId: id, staffId: "st1", name: "Ravi", perms: ["sales"] },
  ]);
  expect(await biz.getState().enterAsStaff(id, "st1")).toBe(true);
}

it("lets staff sell without seeing what is the owner's, and brings everything back to him", async () => {
  const { platform, biz, act, id } = await openShop();
  expect(await act.setStaffLogin("st1", RAVI.email, "12345", ["sales"])).toBe(false);
  expect(await act.setStaffLogin("st1", RAVI.email, RAVI.pin, ["sales"])).toBe(true);
  expect(act.staffHasLogin("st1")).toBe(true);
  await enter(biz, id);
  expect(biz.getState().session).toMatchObject({ kind: "staff", perms: ["sales"] });
  expect(biz.getState()).toMatchObject({ purchaseBills: [], sales: [{ cost: 0 }], staff: [{ salary: 0 }] });

  biz.setState((state) => ({
    sales: [aSale({ id: "s2", cost: 0, productId: "p1", qty: 2 } as never), ...state.sales],
    creditNotes: [aCreditNote({ saleId: "s2", items: [anItem({ productId: "p1", qty: 1 })], restock: true, cost: 0 })],
    products: state.products.map((product) => ({ ...product, price: 60 })),
  }));
  expect(await act.flushSave()).toBe(true);
  expect(await act.switchBusiness(id)).toBe(true);
  expect(await act.changeOwnerPin(NEW)).toBe(false);
  act.lock();

  expect(await act.unlock(PIN)).toBe(true);
  expect(biz.getState()).toMatchObject({
    sales: [
      { id: "s2", cost: 80 },
      { id: "s1", cost: 80 },
    ],
    creditNotes: [{ cost: 40 }],
    products: [{ price: 60, cost: 40 }],
    purchaseBills: [{ total: 4000 }],
    staff: [{ salary: 18_000 }],
  });
  await settle(platform);
});

it("writes no record anew when a member signs in", async () => {
  const { platform, act } = await openShop();
  await act.setStaffLogin("st1", RAVI.email, RAVI.pin, ["sales"]);
  act.lock();
  await settle(platform);
  const { writes } = platform.test;
  expect(await act.staffAuth(RAVI.email, RAVI.pin)).toHaveLength(1);
  expect(platform.test.writes).toBe(writes);
});

it("opens a business only for whom the last login found there, and no more after it was revoked", async () => {
  const { biz, act, id } = await openShop();
  biz.setState((state) => ({ staff: [...state.staff, { id: "st2", name: "Asha", status: "active" }] }));
  await act.setStaffLogin("st1", RAVI.email, RAVI.pin, ["sales"]);
  await act.setStaffLogin("st2", "asha@sri.in", "335577", ["salary"]);
  await enter(biz, id);
  expect(await act.enterAsStaff(id, "st2")).toBe(false);
  expect(await act.removeStaffLogin("st2")).toBe(false);
  expect(act.staffHasLogin("st2")).toBe(true);
  expect(biz.getState().staff[1]).toMatchObject({ loginEmail: "asha@sri.in", perms: ["salary"] });
  act.lock();
  expect(await act.enterAsStaff(id, "st1")).toBe(false);

  await act.unlock(PIN);
  expect(await act.removeStaffLogin("st1")).toBe(true);
  await act.flushSave();
  expect(act.staffHasLogin("st1")).toBe(false);
  act.lock();
  expect(await act.staffAuth(RAVI.email, RAVI.pin)).toEqual([]);
});

it("lets in whom the owner has just let in, and nobody else, when the browser was closed before the next save", async () => {
  const { platform, biz, act, id } = await openShop();
  const names = ["ravi", "asha", "om", "lila", "anil", "uma", "dev"];
  const mail = (name: string) => `${name}@sri.in`;
  biz.setState({ staff: names.map((name) => ({ id: name, name, status: name === "om" ? "inactive" : "active" })) });
  for (const name of names) if (name !== "asha") await act.setStaffLogin(name, mail(name), RAVI.pin, ["sales"]);
  await act.flushSave();
  await act.setStaffLogin("asha", mail("asha"), RAVI.pin, ["sales"]);
  await act.setStaffLogin("ravi", "ravi@new.in", "", ["sales"]);
  act.updateStaff("om", { status: "active" });
  await act.removeStaffLogin("lila");
  act.updateStaff("anil", { status: "inactive" });
  act.deleteStaff("uma");
  await act.setStaffLogin("dev", mail("dev"), "335577", ["sales"]);
  act.setBusiness({ name: "Sri Agencies" });
  await act.whenStored();

  const later = await startDevice(platform.test.restart());
  expect(later.getState().businesses).toMatchObject([{ name: "Sri Agencies" }]);
  const letIn: string[] = [];
  for (const email of [...names.map(mail), "ravi@new.in"])
    for (const match of await later.getState().staffAuth(email, RAVI.pin)) letIn.push(`${match.name} ${email}`);
  expect(letIn).toEqual(["asha asha@sri.in", "om om@sri.in", "ravi ravi@new.in"]);
  expect(await later.getState().enterAsStaff(id, "ravi")).toBe(true);
});

it("takes a member to another business that his login has opened, with his rights there, until that is revoked", async () => {
  const { platform, biz, act, id: first } = await openShop();
  await act.setStaffLogin("st1", RAVI.email, RAVI.pin, ["sales", "reports"]);
  const second = await act.createBusiness({ name: "Sri Agencies" });
  biz.setState({ staff: [{ id: "st9", name: "Ravi", status: "active" }] });
  await act.setStaffLogin("st9", RAVI.email, RAVI.pin, ["home"]);
  const third = await act.createBusiness({ name: "Asha's own" });
  await act.flushSave();
  act.lock();
  expect(await act.staffAuth(RAVI.email, RAVI.pin)).toHaveLength(2);
  await act.enterAsStaff(first, "st1");
  biz.setState(({ products }) => ({ products: products.map((item) => ({ ...item, price: 60 })) }));

  expect(await act.switchBusiness(third)).toBe(false);
  expect(await act.switchBusiness(second)).toBe(true);
  const there = { activeBizId: second, products: [], session: { kind: "staff", staffId: "st9", perms: ["home"] } };
  expect(biz.getState()).toMatchObject(there);
  expect(await act.switchBusiness(first)).toBe(true);
  expect(biz.getState()).toMatchObject({ activeBizId: first, products: [{ price: 60, cost: 0 }] });

  biz.setState({ staff: [] });
  expect(await act.switchBusiness(second)).toBe(true);
  expect(await act.switchBusiness(first)).toBe(false);
  expect(biz.getState()).toMatchObject(there);
  biz.setState({ products: [aProduct({ id: "new" })] });
  expect(await act.flushSave()).toBe(true);
  act.lock();
  act.selectLockBusiness(second);
  expect(await act.unlock(PIN)).toBe(true);
  expect(biz.getState().products).toMatchObject([{ id: "new" }]);
  await settle(platform);
});

it("refuses to save for staff while a change of theirs cannot be written down for the owner", async () => {
  const { platform, biz, act, id } = await openShop();
  await act.setStaffLogin("st1", RAVI.email, RAVI.pin, ["sales"]);
  await enter(biz, id);
  await settle(platform);
  platform.test.failNextWrite();
  biz.setState((state) => ({ sales: [aSale({ id: "s2" }), ...state.sales] }));
  await settle(platform);
  platform.test.failNextWrite();
  expect(await act.flushSave()).toBe(false);
  expect(biz.getState().storageFull).toBe(true);
  expect(await act.flushSave()).toBe(true);
  expect(biz.getState().storageFull).toBe(false);
  act.lock();
  await act.unlock(PIN);
  expect(biz.getState().sales.map((sale) => sale.id)).toEqual(["s2", "s1"]);
});

it("changes the PIN of every business, also with a save under way", async () => {
  const { platform, biz, act } = await openShop();
  const other = await act.createBusiness({ name: "Sri Exports" });
  expect(await act.changeOwnerPinWithCurrent("000000", NEW)).toEqual({ ok: false, error: "Current PIN is incorrect." });
  expect(await act.changeOwnerPinWithCurrent(PIN, "12345")).toEqual({ ok: false, error: "PIN must be 6–12 digits." });
  const changing = act.changeOwnerPinWithCurrent(PIN, NEW);
  biz.setState({ sales: [aSale({ id: "e1" })] });
  const saved = act.flushSave();
  expect(await changing).toEqual({ ok: true });
  expect(await saved).toBe(true);
  act.lock();

  const later = await startDevice(platform.test.restart());
  for (const { id } of later.getState().businesses) {
    later.getState().selectLockBusiness(id);
    expect(await later.getState().unlock(PIN)).toBe(false);
    expect(await later.getState().unlock(NEW)).toBe(true);
    expect(later.getState().sales.map((sale) => sale.id)).toEqual(id === other ? ["e1"] : ["s1"]);
    later.getState().lock();
  }
});

it("recovers a forgotten PIN with the answer, and leaves businesses with another PIN alone", async () => {
  const { platform, biz, act, id } = await openShop();
  const other = await act.createBusiness({ name: "Sri Exports" });
  await act.switchBusiness(id);
  const securityQuestion = { id: "mother", question: "Mother's name", answer: "Savitri" };
  const ask = (answer: string) =>
    act.setRecoveryConfig(PIN, { method: "question", securityQuestion: { ...securityQuestion, answer } });
  expect(await ask(" S ")).toEqual({ ok: false, error: "Security answer must be at least 2 characters." });
  expect(await ask("Savitri")).toEqual({ ok: true });
  expect(act.getRecoveryPublicMeta()).toMatchObject({ configured: true, method: "question", hasWrap: true });
  act.lock();

  expect(await act.resetOwnerPinWithRecoveryAnswer(id, "Sita", NEW)).toMatchObject({ ok: false });
  expect(await act.resetOwnerPinWithRecoveryAnswer(id, " savitri", NEW)).toEqual({ ok: true });
  expect(biz.getState()).toMatchObject({
    locked: false,
    activeBizId: id,
    products: [{ cost: 40 }],
    purchaseBills: [{ total: 4000 }],
  });
  expect(await act.switchBusiness(other)).toBe(false);
  expect(await act.changeOwnerPin("990011")).toBe(true);
  act.lock();
  expect(await act.resetOwnerPinWithRecoveryAnswer(id, "savitri", NEW)).toEqual({ ok: true });

  const later = await startDevice(platform.test.restart());
  later.getState().selectLockBusiness(other);
  expect(await later.getState().unlock(PIN)).toBe(true);
  expect(later.getState().business.name).toBe("Sri Exports");
});

it("recovers each business in its own way, whichever was saved last", async () => {
  const { act, id } = await openShop();
  // As it comes from another device: here, nobody could mail a code.
  const setUp = (recoveryMethod: "question" | "both", id: string, question: string) => {
    const securityQuestion = { id, question, answer: "Moti", updatedAt: "" };
    act.setBusiness({ recoveryMethod, recoveryEmail: "owner@sri.in", securityQuestion });
    return act.flushSave();
  };
  await setUp("question", "pet", "First pet's name");
  const both = await act.createBusiness({ name: "Sri Exports" });
  await setUp("both", "custom", "Which lane?");
  const bare = await act.createBusiness({ name: "Sri Retail" });
  const last = await act.createBusiness({ name: "Sri Mills" });
  await setUp("question", "custom", "Which mill?");
  expect(new Set(act.withoutRecovery().map((business) => business.id)), "no server mails a code").toEqual(
    new Set([both, bare]),
  );
  act.lock();

  const asked = (bizId: string) => {
    act.selectLockBusiness(bizId);
    return act.getRecoveryPublicMeta();
  };
  expect(asked(id)).toMatchObject({ method: "question", questionId: "pet", hasWrap: true });
  expect(asked(both)).toMatchObject({ method: "both", question: "Which lane?", hasWrap: false });
  expect(asked(bare)).toEqual({ configured: false });
  expect(asked(last)).toMatchObject({ method: "question", question: "Which mill?" });

  act.factoryReset();
  await act.setupPin(PIN, { name: "Om Traders" });
  expect(act.getRecoveryPublicMeta(), "of an erased business").toEqual({ configured: false });
});
