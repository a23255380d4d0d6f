import { expect, it } from "vitest";
import { firstDevice, staffDevice } from "@/test/cloud/devices";
import { RICE, storyCloud, syncAll } from "@/test/cloud/stories";

/** What a member can do who opens the browser's console. */
const cloud = await storyCloud();

it("tells a member nothing of a salary when he moves its sealed part to an item", async () => {
  const pc = await firstDevice(cloud, RICE);
  const ravi = await staffDevice(cloud);
  const { products, staff } = ravi.state;
  const { _o } = staff[0] as { _o?: string };
  ravi.biz.setState({ products: [{ ...products[0], id: "p2", _o }, ...products] });
  await syncAll(ravi, pc);
  pc.state.updateProduct("p2", { cost: 45 });
  await syncAll(pc, ravi);
  expect(pc.state.products).toMatchObject([{ cost: 45 }, { cost: 40 }]);
  expect(ravi.state.products).toMatchObject([{ cost: 0 }, { cost: 0 }]);
  for (const { state } of [pc, ravi]) expect(state.products[0]).not.toHaveProperty("salary");
});
