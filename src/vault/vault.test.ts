import { expect, it } from "vitest";
import { createBiz } from "@/store/createBiz";
import { aSale } from "@/test/builders";
import { createTestPlatform, type TestPlatform } from "@/test/testPlatform";

const FEW = { rounds: 10, olderRounds: 5 };
const start = async (platform: TestPlatform) => {
  const biz = createBiz(platform, { rounds: FEW });
  await biz.getState().checkVault();
  return biz;
};

it("keeps a business between two starts", async () => {
  let platform = createTestPlatform();
  const first = await start(platform);
  expect(first.getState()).toMatchObject({ hasVault: false, hydrated: true, locked: true });
  await first.getState().setupPin("482913");
  const id = await first.getState().createBusiness({ name: "Sri Traders" });
  first.setState((state) => ({ sales: [aSale({ id: "s1", amount: 1180 }), ...state.sales] }));
  expect(await first.getState().flushSave()).toBe(true);
  first.setState((state) => ({ sales: [aSale({ id: "s2", amount: 50 }), ...state.sales] }));
  await new Promise((resolve) => setTimeout(resolve, 50));

  platform = platform.test.restart();
  const second = await start(platform);
  expect(second.getState()).toMatchObject({ hasVault: true, activeBizId: id });
  expect(second.getState().businesses.map(({ name }) => name)).toEqual(["Sri Traders"]);
  expect(await second.getState().unlock("482914")).toBe(false);
  expect(await second.getState().unlock("482913")).toBe(true);
  expect(second.getState().sales.map((sale) => sale.id)).toEqual(["s2", "s1"]);
});
