import { ROUTES } from "../src/app/routes";
import { mayOpen, ROUTE_PERMS } from "../src/navigation/routePermissions";
import type { Session } from "../src/store/session/sessionFields";
import { expect, programRuns, test } from "./pages/app";
import { openShop, storeOf } from "./pages/shop";
import { visit } from "./pages/tour";

test("a staff member does not get at the reports, however the address is written", async ({ page }) => {
  const store = await openShop(page);
  await store.evaluate(async (biz) => {
    biz.getState().addStaff({ name: "Bablu Kumar" });
    const [member] = biz.getState().staff;
    await biz.getState().setStaffLogin(member!.id, "bablu@navrangi.example", "135790", ["home", "sales"]);
    await biz.getState().flushSave();
  });

  for (const address of ["/reports", "/reports/"]) {
    await page.goto(address);
    await programRuns(page);
    await page.getByRole("tab", { name: "Staff" }).click();
    await page.getByLabel("Login email").fill("bablu@navrangi.example");
    await page.getByLabel("Staff PIN").fill("135790");
    await page.keyboard.press("Enter");

    await expect(page.getByRole("heading", { name: "No access" })).toBeVisible();
    await expect(page.getByRole("heading", { name: "Reports" })).toHaveCount(0);
    const refusals = await (
      await storeOf(page)
    ).evaluate((biz) => {
      return biz
        .getState()
        .auditLogs.filter(({ action }) => action === "security.permission_denied")
        .map(({ summary }) => summary);
    });
    expect(new Set(refusals)).toEqual(new Set(['Staff member "Bablu Kumar" denied access to /reports']));

    await page.getByRole("link", { name: "Home" }).click();
    await expect(page).toHaveURL("/");
    await expect(page.getByRole("navigation").getByRole("link", { name: "Inventory" })).toBeVisible();
    await expect(page.getByRole("link", { name: "Reports" })).toHaveCount(0);
  }
});

test("a staff member who may not open the first page starts on one that is open, and is refused only later", async ({
  page,
}) => {
  const store = await openShop(page);
  const workWith = (...perms: string[]) =>
    store.evaluate(
      (biz, rights) => biz.setState({ session: { kind: "staff", staffId: "s1", name: "Bablu Kumar", perms: rights } }),
      perms,
    );
  await workWith("invoices");
  await expect(page.getByRole("heading", { name: "GST Invoices" })).toBeVisible();
  const refusals = () =>
    store.evaluate((biz) => biz.getState().auditLogs.filter(({ outcome }) => outcome === "denied").length);
  // The owner takes the right away while he is there, which is no attempt of his.
  await workWith("crm");
  await expect(page.getByRole("heading", { name: "No access" })).toBeVisible();
  await workWith("invoices");
  await expect(page.getByRole("heading", { name: "GST Invoices" })).toBeVisible();
  expect(await refusals()).toBe(0);

  await visit(page, { path: "/" });
  await expect(page.getByRole("heading", { name: "No access" })).toBeVisible();
  expect(await refusals()).toBe(1);
  await page.getByRole("link", { name: "Invoices" }).click();
  await expect(page.getByRole("heading", { name: "GST Invoices" })).toBeVisible();
});

test("goods do not look like pure profit to staff, who see no costs", async ({ page }) => {
  const store = await openShop(page);
  await store.evaluate((biz) => {
    biz.setState({
      session: { kind: "staff", staffId: "s1", name: "Bablu Kumar", perms: ["home", "sales"] },
      products: [{ id: "p1", kind: "product", name: "Toor Dal", price: 1180, cost: 0, stock: 4 }],
    });
  });
  await page.getByRole("link", { name: "Inventory" }).first().click();
  await expect(page.getByRole("list", { name: "Inventory" })).toContainText("₹1,180");
  await expect(page.getByRole("main")).not.toContainText("100%");
  await page.getByRole("button", { name: /^Toor Dal/ }).click();
  await expect(page.getByRole("dialog")).toContainText("Purchase price—");
});

test("no link leads a staff member to a page that refuses him, nor out of the bill that he types", async ({ page }) => {
  const store = await openShop(page);
  await store.evaluate((biz) => biz.getState().setBusiness({ gstin: "27AAPFS0000A1ZV" }));
  let session: Session;
  const signIn = (...perms: string[]) => {
    session = { kind: "staff", staffId: "s1", name: "Bablu Kumar", perms };
    return store.evaluate((biz, staff) => biz.setState({ session: staff }), session);
  };
  const refusing = () =>
    page
      .locator("a[href^='/']")
      .evaluateAll((links) => links.map((link) => (link as HTMLAnchorElement).pathname))
      .then((paths) => paths.filter((path) => !mayOpen(session, path)));

  for (const module of ["sales", "invoices", "crm"]) {
    await signIn("home", module);

    for (const route of ROUTES.filter(({ path, to }) => !to && ROUTE_PERMS[path] === module)) {
      await visit(page, route);
      expect(await refusing(), route.path).toEqual([]);
    }
    if (module !== "invoices") continue;
    await page.keyboard.press("F3");
    await expect(page.getByRole("dialog", { name: "New GST invoice" })).toBeVisible();
    expect(await refusing(), "the form").toEqual([]);
    await page.keyboard.press("Escape");
  }

  await signIn("home");
  for (const type of ["Jewellery", "Clinic", "Salon", "School"]) {
    await store.evaluate((biz, other) => biz.getState().setBusiness({ type: other }), type);
    await visit(page, { path: "/" });
    expect(await refusing(), `the home of a business of type ${type}`).toEqual([]);
  }

  await store.evaluate((biz) => biz.setState({ storageFull: true }));
  await expect(page.getByRole("alert")).toContainText("storage full");
  expect(await refusing(), "the banner of a full disk").toEqual([]);
});
