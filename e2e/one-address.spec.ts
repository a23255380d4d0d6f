import { spawnSync } from "node:child_process";
import { expect, test } from "./pages/app";

test("the start stops when its port is busy, since the books belong to the address", ({ address }) => {
  const { port } = new URL(address);
  const env = { ...process.env, PORT: port };
  const { status, stdout, stderr } = spawnSync(process.execPath, ["scripts/start.mjs"], { env, timeout: 50_000 });
  expect([status, String(stdout)]).toEqual([1, ""]);
  expect(String(stderr)).toContain(`Port ${port} is busy, and your data belongs to ${address}`);
});

test("whoever comes by localhost is led on to the address that keeps the books", async ({ address, request }) => {
  const { port } = new URL(address);
  for (const path of ["/invoices/?from=link", "//elsewhere.example/"]) {
    const reply = await request.get(`http://localhost:${port}${path}`, { maxRedirects: 0 });
    expect(reply.headers().location).toBe(`http://127.0.0.1:${port}${path}`);
  }
});

test("over plain http on another name than localhost, the page says what is needed", async ({ page, address }) => {
  const shop = "http://counter.example/";
  await page.route(`${shop}**`, async (route) =>
    route.fulfill({ response: await route.fetch({ url: route.request().url().replace(shop, address) }) }),
  );
  await page.goto(shop);
  await expect(page.getByRole("heading", { name: "Hatu Vesk needs https or localhost" })).toBeVisible();
  // The program may still be fetching code ahead.
  await page.unrouteAll({ behavior: "ignoreErrors" });
});
