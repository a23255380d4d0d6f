import { barriers, expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/app";
import { openShop } from "./pages/shop";
import { visit } from "./pages/tour";

test("the owner plans a project, and a member works off his task", async ({ page }) => {
  const store = await openShop(page);
  await store.evaluate((biz) =>
    biz.setState({ staff: [{ id: "ravi", name: "Ravi Kale", post: "Cashier", status: "active" }] }),
  );
  await visit(page, { path: "/projects" });
  const dialog = page.getByRole("dialog");
  const press = (name: string) => page.getByRole("button", { name, exact: true }).last().click();
  const open = (name: string) => page.getByRole("tab", { name }).click();
  const card = page.getByRole("article", { name: "Branch Launch" });
  const column = (name: string) => page.getByRole("region", { name }).getByRole("button");

  await test.step("a closed form keeps what was typed", async () => {
    await press("Create Project");
    await dialog.getByLabel("Project Name").fill("Branch Launch");
    await dialog.getByLabel("Target Budget").fill("50000");
    await dialog.getByRole("checkbox", { name: "Ravi Kale" }).check();
    await dialog.getByLabel("Deadline Target").fill("");
    await press("Close");
    await page.getByRole("link", { name: "Staff" }).first().click();
    await press("Keep typing");
    await press("New Project");
    await expect(dialog).toContainText("1 selected");
    await expectAccessible(page);
    await press("Create Project");
    await expect(card).toContainText("0% tasks complete (0/0)₹0 / ₹50,000Due today");
    await expect(card.getByTitle("Ravi Kale (Cashier)")).toBeVisible();
  });

  await test.step("the card takes quick tasks and what was spent", async () => {
    await press("Manage tasks & budget →");
    for (const title of ["Sign the lease", "  ", "A slip"]) {
      await card.getByPlaceholder("+ Quick task").fill(title);
      await page.keyboard.press("Enter");
    }
    await expect(card).toContainText("Tasks (0/2)");
    await press("Delete Task");
    await press("Done: Sign the lease");
    await card.getByLabel("Spent:").fill("52000.50");
    await card.getByLabel("Spent:").fill("-5");
    await expect(card.getByRole("alert")).toBeVisible();
    await expect(card).toContainText("Left-₹2,000.50");
    await expect(card).toContainText("100% tasks complete (1/1)");
    await expectAccessible(page);
  });

  await test.step("a task is given to a member", async () => {
    await open("Tasks");
    await press("Add Task");
    await dialog.getByLabel("Task Title").fill("Order racks");
    await dialog.getByLabel("Assign To").selectOption("Ravi Kale (Cashier)");
    await press("Add Task");
    await expect(column("To Do")).toHaveText([/Order racksBranch Launch.*Ravi0d/]);
    await expect(column("Done")).toHaveText([/Sign the lease.*Unassigned/]);
    await expectAccessible(page);
  });

  await test.step("he finds it, reports on it and finishes it", async () => {
    await store.evaluate((biz) =>
      biz.setState({ session: { kind: "staff", staffId: "ravi", name: "Ravi Kale", perms: ["projects"] } }),
    );
    await press("My Tasks Only");
    await expect(column("Done")).toHaveCount(0);
    await column("To Do").click();
    await dialog.getByLabel("Status:").selectOption("In Review");
    await dialog.getByPlaceholder("Post progress").fill("Coming on Monday");
    await page.keyboard.press("Enter");
    await expect(dialog.getByRole("listitem")).toHaveText([/Ravi Kale.*Coming on Monday/]);
    await expectAccessible(page);
    await press("Close");
    await expect(column("In Review")).toHaveCount(1);
    await press("List View");
    await page.getByLabel("Status: Order racks").selectOption("Done");
    expect(await barriers(page, "main")).toEqual([]);
    await open("Projects");
    await expect(card).toContainText("Tasks (2/2)");
    await expect(card.getByRole("button", { name: "Delete", exact: true })).toBeHidden();
  });

  await store.evaluate((biz) => biz.setState({ session: { kind: "owner" } }));
  await press("Delete");
  await press("Remove");
  await expect(page.getByText("No projects yet")).toBeVisible();
});
