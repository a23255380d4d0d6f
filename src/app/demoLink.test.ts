import { expect, it, vi } from "vitest";
import { DEMO_JEWELLER } from "@/store/demo/demoJewellery";
import { settle, startDevice } from "@/test/startDevice";
import { createTestPlatform } from "@/test/testPlatform";
import { followDemoLink } from "./demoLink";

const PIN = "482913";

async function device() {
  const platform = createTestPlatform();
  const biz = await startDevice(platform);
  const alerts: string[] = [];
  const onLoaded = vi.fn();
  const follow = (search = "?tab=1&demo=jewellery") =>
    followDemoLink(search, biz, { alert: (text) => void alerts.push(text) }, onLoaded);
  async function unlockAgain() {
    biz.getState().lock();
    await biz.getState().unlock(PIN);
    await settle(platform);
  }
  return { platform, biz, alerts, onLoaded, follow, unlockAgain };
}

it("asks a new device once to finish its set-up, then loads the jeweller, once", async () => {
  const { biz, alerts, onLoaded, follow, unlockAgain } = await device();
  follow("?demo=school");
  follow();
  biz.setState({ pickBiz: false });
  await biz.getState().setupPin(PIN);
  await expect.poll(() => alerts, { timeout: 20_000 }).toHaveLength(2);
  await unlockAgain();
  expect(alerts).toEqual([expect.stringContaining("Finish setup first"), expect.stringContaining(DEMO_JEWELLER)]);
  expect(biz.getState().businesses.map(({ name }) => name)).toEqual([DEMO_JEWELLER]);
  expect(onLoaded).toHaveBeenCalledOnce();
});

it("waits while staff work, and tells a failure once for each unlock of the owner", async () => {
  const { platform, biz, alerts, onLoaded, follow, unlockAgain } = await device();
  await biz.getState().setupPin(PIN);
  const loadJewelleryDemo = vi.fn().mockResolvedValueOnce(null).mockRejectedValue(new Error("Disk full"));
  biz.setState({ loadJewelleryDemo, session: { kind: "staff", staffId: "st_1", name: "Ravi", perms: [] } });
  follow();
  expect(loadJewelleryDemo).not.toHaveBeenCalled();

  await unlockAgain();
  biz.getState().addSchoolClass({ name: "Class 1" });
  await settle(platform);
  expect(alerts).toEqual(["Demo create nahi ho paya. / Demo could not be created."]);
  await unlockAgain();
  expect(alerts.slice(1)).toEqual(["Demo seed failed: Disk full"]);
  expect(onLoaded).not.toHaveBeenCalled();
});
