import type { Page } from "@playwright/test";
import { expectAccessible } from "./pages/accessible";
import { expect, test, untilCloudHas } from "./pages/cloud";
import { unlock } from "./pages/shop";

const DEV = { name: "Dev", email: "dev@navrangi.example", pin: "224466" };

const press = (page: Page, name: string | RegExp) => page.getByRole("button", { name }).click();
const openChat = (page: Page) => page.getByRole("tab", { name: "Team Chat" }).click();
const messages = (page: Page) => page.getByRole("log").getByRole("listitem");
const composer = (page: Page) => page.getByRole("textbox", { name: /^Type a message/ });

test("owner and salesman chat in a group, and it outlasts a restart", async ({ cloud }) => {
  const { page: pc, store } = await cloud.openShop();
  await store.evaluate((biz, dev) => {
    biz.setState({ staff: [{ id: "st1", name: dev.name, post: "Salesman", status: "active" }] });
    biz.getState().addProject({ name: "New godown", memberStaffIds: ["st1"] });
    return biz.getState().setStaffLogin("st1", dev.email, dev.pin, ["home", "projects"]);
  }, DEV);
  const phone = await cloud.newDevice({ viewport: { width: 360, height: 740 } });
  await cloud.signUp(phone, DEV);
  await (await untilCloudHas(phone, "Staff PIN")).fill(DEV.pin);
  await phone.keyboard.press("Enter");
  await expect(phone.getByRole("navigation").first()).toBeVisible();
  for (const page of [pc, phone])
    await page.evaluate(() => {
      history.pushState(null, "", "/projects");
      dispatchEvent(new PopStateEvent("popstate"));
    });

  await test.step("she writes to a new group, and has one tick", async () => {
    await pc.getByTitle("Open Project Discussion").click();
    await expect(pc.getByRole("heading", { name: "New godown (Discussion)" })).toBeVisible();
    await press(pc, "New Group");
    await pc.getByLabel("Group Title *").fill("Counter");
    await pc.getByRole("checkbox", { name: "Dev (Salesman)" }).check();
    await press(pc, "Create Group");
    await expect(pc.getByText("2 participants · End-to-end encrypted")).toBeVisible();
    await composer(pc).fill("Rice is up");
    await composer(pc).press("Shift+Enter");
    await pc.keyboard.type("from Monday\n");
    await expect(messages(pc).getByTitle("Status: sent")).toBeVisible();
    await expectAccessible(pc);
  });

  await test.step("his phone lists the group, and his answer waits for a signal", async () => {
    await openChat(phone);
    await press(phone, /^Asha Navrangi, Dev/);
    await expect(messages(phone)).toHaveText([/^Asha NavrangiRice is up\nfrom Monday/]);
    await phone.context().setOffline(true);
    await composer(phone).fill("Noted");
    await press(phone, "Send message");
    await expect(phone.getByTitle("Status: sending")).toBeVisible();
    await phone.context().setOffline(false);
    await expect(phone.getByTitle(/Status: (sent|delivered)/)).toBeVisible();
    await expectAccessible(phone);
  });

  await test.step("after a restart she has both, and clears them on her own device only", async () => {
    await pc.reload();
    await unlock(pc);
    await openChat(pc);
    await expect(messages(pc)).toHaveText([/^Rice is up.*delivered$/s, /^DevNoted/]);
    await press(pc, "Clear Local");
    await pc.getByRole("alertdialog").getByRole("button", { name: "Clear Local" }).click();
    await expect(pc.getByText("No messages here yet")).toBeVisible();
    await expect(messages(phone)).toHaveCount(2);
  });
});
