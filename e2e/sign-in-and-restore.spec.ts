import type { Page } from "@playwright/test";
import { expectAccessible } from "./pages/accessible";
import { expect, OWNER, PASSWORD, restore, test, untilCloudHas } from "./pages/cloud";
import { OWNER_PIN, storeOf } from "./pages/shop";

const NEW_PIN = "771204";
const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true });
const menu = (page: Page) => page.getByRole("navigation").first();

test("an owner signs up, brings her business to a new phone, and gets past a forgotten PIN", async ({ cloud }) => {
  const pc = await cloud.newDevice();

  await test.step("she mistypes her address, takes it back, and proves the right one", async () => {
    await expect(button(pc, "Create account")).toBeVisible();
    await expect(button(pc, "Use this device only")).toHaveCount(0);
    await expectAccessible(pc);
    for (const email of ["ahsa@navrangi.example", OWNER.email]) {
      await pc.getByLabel("Your name").fill(OWNER.name);
      await pc.getByLabel("Email").fill(email);
      await pc.getByLabel("Password", { exact: true }).fill(PASSWORD);
      await button(pc, "Create account").click();
      await expect(pc.getByText("We sent a 6-digit code to")).toBeVisible();
      if (email !== OWNER.email) await button(pc, "Wrong email? Change it").click();
    }
    const accounts = `${cloud.servers["sign-in"].url}/identitytoolkit.googleapis.com/v1/projects/demo-local/accounts:batchGet`;
    const left = await fetch(accounts, { headers: { authorization: "Bearer owner" } });
    expect(await left.json()).toMatchObject({ users: [{ email: OWNER.email, displayName: OWNER.name }] });

    const code = await cloud.codeFor(OWNER.email);
    await pc.getByLabel("Verify your email").fill(code === "000000" ? "111111" : "000000");
    await button(pc, "Verify").click();
    await expect(pc.getByRole("alert")).toHaveText("Enter the 6-digit code.");
    await expectAccessible(pc);
    await button(pc, "Resend code").click();
    await expect(pc.getByText("Code sent.")).toBeVisible();
    await cloud.proveDevice(pc, OWNER.email);
  });

  await test.step("she sets up her business and its recovery", async () => {
    await pc.getByRole("textbox", { name: "PIN", exact: true }).fill(OWNER_PIN);
    await pc.getByLabel("Confirm PIN").fill(OWNER_PIN);
    await button(pc, "Create secure vault").click();
    await expect(pc.getByLabel("First name")).toHaveValue("Asha");
    const store = await storeOf(pc);
    const recovery = await store.evaluate(
      async (biz, [pin, recoveryEmail]) => {
        await biz.getState().createBusiness({ name: "Navrangi Traders", owner: "Asha", type: "Wholesale" });
        const securityQuestion = { id: "pet", question: "First pet's name", answer: "Moti" };
        return biz.getState().setRecoveryConfig(pin, { method: "both", securityQuestion, recoveryEmail });
      },
      [OWNER_PIN, OWNER.email],
    );
    expect(recovery).toEqual({ ok: true });
  });

  await test.step("a new phone brings the business back with her PIN", async () => {
    const phone = await cloud.newDevice({ viewport: { width: 360, height: 740 } });
    await phone.getByRole("tab", { name: "Log in" }).click();
    await phone.getByLabel("Email").fill(OWNER.email);
    await phone.getByLabel("Password", { exact: true }).fill("not her password");
    await button(phone, "Log in").click();
    await expect(phone.getByRole("alert")).toHaveText("Email or password is wrong.");
    await button(phone, "Forgot password?").click();
    await button(phone, "Send reset link").click();
    expect((await cloud.mailTo(OWNER.email)).text).toContain("mode=resetPassword");
    await cloud.logIn(phone);

    await restore(phone, "999999");
    await expect(phone.getByRole("alert")).toContainText("Wrong PIN");
    await expect(phone.getByRole("listitem")).toHaveText([/Navrangi Traders/]);
    await expectAccessible(phone);
    await restore(phone);
    await expect(menu(phone)).toBeVisible();
    expect(await (await storeOf(phone)).evaluate((biz) => biz.getState().business.name)).toBe("Navrangi Traders");
  });

  await test.step("after turning sync on again, which loads the page anew, she recovers her PIN by answer and code", async () => {
    await (await storeOf(pc)).evaluate((biz) => biz.getState().setCloudOff(true));
    await pc.getByRole("button", { name: "Offline mode — cloud sync is off." }).click();
    await button(pc, "Forgot PIN?").click();
    await pc.getByLabel("Your Secret Answer").fill("Tommy");
    await button(pc, "Verify & Continue").click();
    await expect(pc.getByRole("alert")).toHaveText("Incorrect answer. Please try again.");
    await pc.getByLabel("Your Secret Answer").fill(" MOTI");
    await button(pc, "Verify & Continue").click();
    await button(pc, "Send Verification Code").click();
    await pc.getByLabel("Enter 6-Digit OTP Code").fill(await cloud.codeFor(OWNER.email));
    await button(pc, "Verify Code & Continue").click();
    await pc.getByPlaceholder("Enter new PIN").fill(NEW_PIN);
    await pc.getByPlaceholder("Repeat new PIN").fill(NEW_PIN);
    await button(pc, "Reset PIN & Unlock").click();
    await expect(menu(pc)).toBeVisible();

    await pc.reload();
    await pc.getByLabel("PIN", { exact: true }).fill(NEW_PIN);
    await button(pc, "Unlock").click();
    await expect(menu(pc)).toBeVisible();
  });

  await test.step("her brother, whom she gives a login, opens it with the Google account of his phone", async () => {
    const store = await storeOf(pc);
    const hasLogin = await store.evaluate((biz) => {
      biz.setState({ staff: [{ id: "st1", name: "Dev", status: "active" }] });
      return biz.getState().setStaffLogin("st1", "dev@navrangi.example", "224466", ["home", "sales"]);
    });
    expect(hasLogin).toBe(true);
    const phone = await cloud.newDevice();
    await phone.addInitScript(() => {
      // The emulator takes the claims themselves for Google's token.
      const idToken = JSON.stringify({ sub: "g1", email: "dev@navrangi.example", email_verified: true });
      const Plugins = { FirebaseAuthentication: { signInWithGoogle: async () => ({ credential: { idToken } }) } };
      const isPluginAvailable = (name: string) => name in Plugins;
      const Capacitor = { Plugins, isPluginAvailable, isNativePlatform: () => true, getPlatform: () => "android" };
      Object.assign(window, { Capacitor });
    });
    await phone.reload();
    await button(phone, "Continue with Google").click();
    await cloud.proveDevice(phone, "dev@navrangi.example");
    await untilCloudHas(phone, "Staff PIN");
    await expectAccessible(phone);
    await phone.getByLabel("Staff PIN").fill("111111");
    await button(phone, "Open business").click();
    await expect(phone.getByRole("alert")).toHaveText("Wrong PIN, or the owner removed this login.");
    await phone.getByLabel("Staff PIN").fill("224466");
    await button(phone, "Open business").click();
    await expect(menu(phone)).toBeVisible();
    const session = await (await storeOf(phone)).evaluate((biz) => biz.getState().session);
    expect(session).toEqual({ kind: "staff", staffId: "st1", name: "Dev", perms: ["home", "sales"] });
  });
});

test("a busy sign-in service costs nobody the account, but one that has ended is told", async ({ cloud }) => {
  const { page, store } = await cloud.openShop();
  const uid = await store.evaluate((biz) => biz.getState().user!.uid);
  const busy = { status: 503, json: { error: { message: "UNAVAILABLE" } } };
  await page.route("**/accounts:lookup?*", (route) => route.fulfill(busy), { times: 1 });
  await page.reload();
  await expect(page.getByLabel("PIN", { exact: true })).toBeVisible();

  await fetch(`${cloud.servers["sign-in"].url}/identitytoolkit.googleapis.com/v1/projects/demo-local/accounts:update`, {
    method: "POST",
    headers: { authorization: "Bearer owner", "content-type": "application/json" },
    body: JSON.stringify({ localId: uid, disableUser: true }),
  });
  // A busy machine answers too late for this start, but not for the next.
  await expect(async () => {
    await page.reload();
    await expect(button(page, "Create account")).toBeVisible({ timeout: 3000 });
  }).toPass();
});
