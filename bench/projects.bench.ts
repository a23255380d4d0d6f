/*
 * Puts 40 made-up projects into the store of an open shop, then times the projects page, the
 * board, the list and a task's dialog. The data must be in the store before the page opens, as all
 * the locators look for names that it brings. Later steps build on earlier ones: the project
 * unfolded first gives the quick task its field.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { addDays, todayISO } from "../src/base/dates";
import type { Project } from "../src/store/records/workspace";
import { TASK_PRIORITIES, TASK_STATUSES } from "../src/workspace/projects/tasks";
import { openBusyShop } from "./stopwatch";

/** 40 projects with 50 tasks each. */
function busyProjects(today: string): Project[] {
  // All values follow from the two indexes, so each run on a day gets the same data. Task 7 of a
  // project, for example, has 7 % 4 = 3 and is done, 7 % 3 = 1 and takes the second priority, and
  // is due in two days. The first five tasks are overdue, and 12 of each 50 are done.
  return Array.from({ length: 40 }, (_, branch) => ({
    id: `prj${branch}`,
    name: `Branch ${branch + 1}`,
    status: "active",
    createdDate: today,
    deadline: addDays(today, branch),
    tasks: Array.from({ length: 50 }, (__, at) => ({
      id: `task${branch}-${at}`,
      title: `Count rack ${at + 1}`,
      status: TASK_STATUSES[at % 4].value,
      done: at % 4 === 3,
      priority: TASK_PRIORITIES[at % 3].value,
      assigneeId: at % 2 ? "owner" : undefined,
      deadline: addDays(today, at - 5),
    })),
  }));
}

/** The projects of a team with 2,000 tasks. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, store, time, rows, pause } = await openBusyShop(tools, { bills: 200 });
  await store.evaluate((biz, projects) => biz.setState({ projects }), busyProjects(todayISO()));
  await pause();
  // A name given as text matches any part of a label, so "Done: Count rack 1" also fits rack 10;
  // `first` keeps the match to one element.
  const button = (name: string) => page.getByRole("button", { name }).first();
  const list = (name: string) => page.getByRole("list", { name }).getByRole("listitem");
  const cards = page.getByRole("region", { name: "Done" }).getByRole("button");

  await time.page("opening the projects (aim: under 200)", "/projects", list("Projects"));
  await time.press("unfolding one (aim: under 200)", button("Manage tasks"), list("Tasks"));
  await time.keys("slowest key in a quick task (aim: under 50)", "Paint", page.getByPlaceholder("+ Quick task"));
  const tab = page.getByRole("tab", { name: "Tasks" });
  await time.press("opening the board, 2,000 tasks (aim: under 200)", tab, cards);
  await time.scrolling("a column");
  await time.keys("slowest key in its search (aim: under 50)", "rack 4", page.getByPlaceholder("Search tasks..."));
  // Emptied without timing, so that the cards are no longer filtered when a task opens.
  await page.getByPlaceholder("Search tasks...").fill("");
  await time.dialog("opening a task (aim: under 200)", cards.first());
  await page.keyboard.press("Escape");
  await time.press("opening the list (aim: under 200)", button("List View"), list("Tasks"));
  await time.press("ticking a task off (aim: under 50)", button("Done: Count rack 1"));
  return rows;
}
