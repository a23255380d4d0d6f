import { expect, it } from "vitest";
import { createTestPlatform } from "@/test/testPlatform";

const stores = [{ name: "bills" }];

it("keeps exactly what was written before the plug was pulled", async () => {
  const platform = createTestPlatform({ server: () => new Response("sent") });
  const database = await platform.databases.open("shop", 1, stores);
  platform.test.stopAfterWrites(2);

  platform.storage.set("first", "kept");
  await database.write([
    { store: "bills", put: 100, key: "a" },
    { store: "bills", put: 200, key: "b" },
  ]);
  platform.storage.set("second", "lost");
  await database.write([{ store: "bills", clear: true }]);
  await expect(platform.network.request("https://maker.example/")).rejects.toThrow("Failed to fetch");

  const next = platform.test.restart();
  expect(next.storage.keys()).toEqual(["first"]);
  expect(await (await next.databases.open("shop", 1, stores)).getAll("bills")).toEqual([100, 200]);
  expect(await next.page.holdLock("vault", { onLost: () => {} })).not.toBeNull();
});

it("shares storage and locks between two windows", async () => {
  const first = createTestPlatform();
  const second = first.test.secondWindow();
  const heard: unknown[] = [];
  second.page.onStorage((key, value) => heard.push([key, value]));
  first.storage.set("theme", "dark");

  await first.page.holdLock("vault", { onLost: () => heard.push("lost") });
  expect(await second.page.holdLock("vault", { onLost: () => {} })).toBeNull();
  expect(await second.page.holdLock("vault", { steal: true, onLost: () => {} })).not.toBeNull();
  expect(heard).toEqual([["theme", "dark"], "lost"]);
});
